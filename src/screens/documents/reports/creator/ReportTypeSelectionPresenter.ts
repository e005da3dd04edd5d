import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { ReportKind } from '~/entities/report/ReportKind';
import type { ReportTemplateChoice } from '~/entities/report/ReportTemplateChoice';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from './words';

export interface KindItem {
  readonly id: string;
  readonly name: string;
  readonly reportKind: ReportKind;
  readonly isFolder: true;
}

export interface TemplateItem extends ReportTemplateChoice {
  readonly id: string;
  readonly isFolder: false;
}

export type ReportTypeItem = KindItem | TemplateItem;

/** The choice of a kind of document, and then of one of its templates. */
export class ReportTypeSelectionPresenter {
  currentReportType: ReportKind | null = null;
  currentReportTemplate: TemplateItem | null = null;
  isLoading = false;
  hasFailed = false;
  private kinds: readonly KindItem[] = [];
  private templates: readonly TemplateItem[] = [];
  private isMultiTaskOnly?: boolean;
  private readonly loads = latestOnly();

  constructor() {
    makeObservable<this, 'kinds' | 'templates'>(this, {
      currentReportType: observable,
      currentReportTemplate: observableRef,
      isLoading: observable,
      hasFailed: observable,
      kinds: observableRef,
      templates: observableRef,
      items: computed,
      setReportTypes: action,
      setReportTemplate: action,
      onCloseSelection: action,
    });
  }

  get items(): readonly ReportTypeItem[] {
    return this.currentReportType ? this.templates : this.kinds;
  }

  /** `isMultiTaskOnly` asks for the templates that make one document of several tasks. */
  setReportTypes(kinds: readonly ReportKind[], isMultiTaskOnly?: boolean): void {
    this.isMultiTaskOnly = isMultiTaskOnly;
    this.kinds = kinds.map((reportKind) => ({
      id: reportKind,
      name: words.text(`documentPopup.type.${reportKind}`),
      reportKind,
      isFolder: true,
    }));
  }

  /** Null leads back to the kinds. */
  async setReportType(kind: Pick<KindItem, 'reportKind'> | null): Promise<void> {
    const isNewest = this.loads.next();
    const reportKind = kind?.reportKind ?? null;
    runInAction(() => {
      this.currentReportType = reportKind;
      this.templates = [];
      this.isLoading = Boolean(kind);
      this.hasFailed = false;
    });
    if (!kind) return;
    try {
      const templates = await this.readTemplates(kind.reportKind);
      if (isNewest()) runInAction(() => (this.templates = templates));
    } catch (failure) {
      if (!isNewest()) return;
      runInAction(() => (this.hasFailed = true));
      showFailure(failure);
    }
    if (isNewest()) runInAction(() => (this.isLoading = false));
  }

  setReportTemplate(template: TemplateItem | null): void {
    this.currentReportTemplate = template;
  }

  /** Answers that are still on their way no longer count. */
  stop(): void {
    this.loads.drop();
  }

  onCloseSelection(): void {
    this.setReportTemplate(null);
    void this.setReportType(null);
  }

  private async readTemplates(reportKind: ReportKind): Promise<TemplateItem[]> {
    await awaitStartContexts();
    const query = { reportKind, isMultyTasks: this.isMultiTaskOnly };
    const templates = await DomainContextProvider.queryByType(ObjectType.REPORT).getReportTypes(query);
    return templates.map((template, index) => ({ ...template, id: String(index), isFolder: false }));
  }
}
