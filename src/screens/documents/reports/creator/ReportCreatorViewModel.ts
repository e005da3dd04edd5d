import equal from 'fast-deep-equal';
import { action, computed, makeObservable, observableRef, runInAction } from 'mobx';
import { followEvents } from '~/kernel/base/followEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { AppConfig } from '~/kernel/config/AppConfig';
import { latestOnly } from '~/kernel/values/latestOnly';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import type { ReportKind } from '~/entities/report/ReportKind';
import type { ReportTemplateChoice } from '~/entities/report/ReportTemplateChoice';
import { type DialogParams, DialogViewModel } from '~/components/view-models/DialogViewModel';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ReportEvents } from '~/vocabulary/events/entities/ReportEvents';
import type { ReportFormData } from './ReportFormData';
import { ReportTypeSelectionPresenter, type TemplateItem } from './ReportTypeSelectionPresenter';
import { ReportUtils } from './ReportUtils';
import { words } from './words';

/** The form, the fields of the template and the kind. */
export type ChosenReport = ReportFormData & ReportTemplateChoice & { reportKind: ReportKind };

export interface ReportCreatorParams extends DialogParams {
  reportTypes: readonly ReportKind[];
  /** What the form offers unless earlier documents tell better. */
  reportFormData: ReportFormData;
  /** Offers only templates that make one document of several tasks. */
  isMultiTaskOnly?: boolean;
  /** May return a promise, which ends when the server has made the document or has refused to. */
  onApply: (report: ChosenReport) => unknown;
}

const EMPTY_FORM: ReportFormData = { name: '', number: '', date: null };
const DEFAULT_REPORT_NUMBER = '1';

/** Documents of one template are numbered in a row. */
function findSameKind({ type, templateId }: ReportTemplateChoice): FieldSpecification {
  return type
    ? new FieldSpecification('reportType', Operators.EQ, type)
    : new FieldSpecification('templateId', Operators.EQ, templateId ?? '');
}

const kindOf = ({ type, templateId = '' }: ReportTemplateChoice) => type || templateId;

/** Leads from a kind of document over a template to name, number and date. The caller has the document made. */
export class ReportCreatorViewModel extends DialogViewModel<ReportCreatorParams> {
  readonly selection = new ReportTypeSelectionPresenter();
  reportFormData: ReportFormData = EMPTY_FORM;
  /** The template that the user has tapped, while the number of the new document is looked up. */
  chosenTemplate: TemplateItem | null = null;
  private readonly choices = latestOnly();
  private offeredFormData = EMPTY_FORM;
  /**
   * The numbers of documents that the server is still making, by kind. It may need a minute, and the next issue gets
   * its document sooner.
   */
  private readonly numbersInWork = new Map<string, string>();
  private readonly subscriptions = whileShown(() => [
    () => this.close(),
    // A colleague's document may have taken the number that stands in the form, or none could be looked up.
    followEvents([ReportEvents.onCreated, OnlineCheckEvents.online], () => this.offerAgain()),
  ]);

  constructor() {
    super();
    makeObservable<this, 'offeredFormData' | 'dropChoice'>(this, {
      reportFormData: observableRef,
      chosenTemplate: observableRef,
      offeredFormData: observableRef,
      title: computed,
      showBackButton: computed,
      showFormData: computed,
      hasChanges: computed,
      isDisabledApplyButton: computed,
      onChangeField: action,
      dropChoice: action,
    });
  }

  get title(): string {
    const { currentReportType, currentReportTemplate } = this.selection;
    if (currentReportTemplate) return words.text('documentPopup.form.title');
    return currentReportType
      ? words.text(`documentPopup.templateForm.${currentReportType}`)
      : words.text('documentPopup.title');
  }

  get showBackButton(): boolean {
    return Boolean(this.selection.currentReportType);
  }

  get showFormData(): boolean {
    return Boolean(this.selection.currentReportTemplate);
  }

  /** The user has filled in something himself. */
  get hasChanges(): boolean {
    return this.showFormData && !equal(this.reportFormData, this.offeredFormData);
  }

  get isDisabledApplyButton(): boolean {
    const { name, number, date } = this.reportFormData;
    return !name || !number || !date;
  }

  showDialog(params: ReportCreatorParams): void {
    this.initParams(params);
    this.selection.onCloseSelection();
    this.selection.setReportTypes(params.reportTypes, params.isMultiTaskOnly);
    this.init();
    this.open();
    this.subscriptions.onShow();
  }

  override close(): void {
    if (!this.isOpen) return;
    super.close();
    this.dropChoice();
    this.selection.stop();
    this.subscriptions.onHide();
  }

  /** The list stays until the number of the last such document is known. */
  onSelectReportTemplate = async (template: TemplateItem): Promise<void> => {
    const isNewest = this.choices.next();
    const { date, number } = this.params.reportFormData;
    runInAction(() => (this.chosenTemplate = template));
    const isNumberedByTask = Boolean(AppConfig.features.reportNumberByTaskCode);
    const last = isNumberedByTask
      ? null
      : (this.numbersInWork.get(kindOf(template)) ??
        (await ReportUtils.getNumberFromLastReport([findSameKind(template)])));
    if (!isNewest() || (this.showFormData && !last && this.reportFormData.number)) return;
    // If the last number is unknown, the user has to enter his. Any other would begin a new row, which the next
    // documents would continue.
    const known = last === undefined ? '' : last || number || DEFAULT_REPORT_NUMBER;
    runInAction(() => {
      this.chosenTemplate = null;
      this.reportFormData = this.offeredFormData = isNumberedByTask
        ? ReportUtils.createReportFormData(new Date(), number, template.name)
        : ReportUtils.createReportFormData(date, known, template.name, Boolean(last));
      this.selection.setReportTemplate(template);
    });
  };

  onChangeField = <Name extends keyof ReportFormData>(field: Name, value: ReportFormData[Name]): void => {
    this.dropChoice();
    this.reportFormData = { ...this.reportFormData, [field]: value };
  };

  onBackClick = (): void => {
    this.dropChoice();
    if (this.showFormData) this.selection.setReportTemplate(null);
    else void this.selection.setReportType(null);
  };

  onApplyButtonClick = (): void => {
    const { currentReportType, currentReportTemplate } = this.selection;
    if (!this.isOpen || !currentReportType || !currentReportTemplate || this.isDisabledApplyButton) return;
    const { id: _row, isFolder: _kind, ...template } = currentReportTemplate;
    const report = { ...this.reportFormData, ...template, reportKind: currentReportType } as ChosenReport;
    this.close();
    const [kind, { number }] = [kindOf(report), report];
    this.numbersInWork.set(kind, number);
    const end = () => this.numbersInWork.get(kind) === number && this.numbersInWork.delete(kind);
    void Promise.resolve(this.params.onApply(report)).then(end, end);
  };

  private async offerAgain(): Promise<void> {
    const { currentReportTemplate } = this.selection;
    if (currentReportTemplate && !this.hasChanges) await this.onSelectReportTemplate(currentReportTemplate);
  }

  private dropChoice(): void {
    this.choices.drop();
    this.chosenTemplate = null;
  }
}
