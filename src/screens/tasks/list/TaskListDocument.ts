import { AppConfig } from '~/kernel/config/AppConfig';
import { notify } from '~/kernel/ports/notify';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { latestOnly } from '~/kernel/values/latestOnly';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import type { ReportParams } from '~/entities/report/ReportController';
import { ReportKind } from '~/entities/report/ReportKind';
import type { Task } from '~/entities/task/Task';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { Route } from '~/page-framework/router/Route';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { openReportCreator } from '../../documents/reports/creator/openReportCreator';
import type { ChosenReport } from '../../documents/reports/creator/ReportCreatorViewModel';
import { ReportUtils } from '../../documents/reports/creator/ReportUtils';
import { tellOfUnsent } from '../../documents/reports/creator/tellOfUnsent';

/** The list whose tasks the document is about. */
interface Source {
  getTasks: () => readonly Task[];
  getProjectId: () => string | null | undefined;
  getFilters: () => Record<string, unknown>;
}

interface Delivery {
  noTasks: string;
  failed: string;
  /** The notice that it has been mailed. Without it the file is opened. */
  mailed?: string;
}

const toDelivery = (kind: ReportKind): Delivery =>
  kind === ReportKind.EXCEL
    ? {
        noTasks: 'project.remarks.noRemarksForReport',
        failed: 'project.remarks.report-error',
        mailed: AppConfig.reportType.report === 'email' ? 'project.remarks.report-sent-on-email' : undefined,
      }
    : {
        noTasks: 'project.remarks.noRemarksForPrecept',
        failed: 'project.remarks.precept-error',
        mailed: 'project.remarks.precept-sent-on-email',
      };

/** The kinds of document that each button offers. An organisation's own list may have a button for each kind. */
const BUTTONS: Readonly<Record<string, () => ReportKind[]>> = {
  'btn-generate-document': () =>
    AppConfig.features.taskReportType ? [ReportKind.EXCEL] : [ReportKind.WORD, ReportKind.EXCEL],
  'btn-report-download': () => [ReportKind.EXCEL],
  'btn-precept-download': () => [ReportKind.WORD],
};

/** A user with one of these rights may ask for a document. The server decides whether he gets it. */
const RIGHTS = [PolicyType.report_create, PolicyType.task_report_generate];

const SELECTOR = Object.keys(BUTTONS)
  .map((name) => `.${name}`)
  .join();

/** Who has followed a notice to the plan of another building is still in the project that he came from. */
function findProjectId({ ancestry, projectId }: Task, currentId: string | null | undefined): string {
  const isInside = currentId && PathUtils.parsePathByTypes(ancestry).project?.includes(currentId);
  return isInside ? currentId : projectId;
}

/** The buttons of a task list that have a document made of the tasks which the list finds. */
export class TaskListDocument {
  private buttons?: Elements;
  private isRunning = false;
  private readonly runs = latestOnly();

  constructor(private readonly source: Source) {}

  static removeButtons(content: Elements): void {
    content.find(SELECTOR).remove();
  }

  prepareContent(content: Elements): void {
    this.buttons = content.find(SELECTOR);
    for (const [name, kinds] of Object.entries(BUTTONS)) {
      onTap(this.buttons.filter(`.${name}`), name, () => this.choose(kinds()));
    }
    this.update();
  }

  /** Dims the button while there is no connection. */
  update(): void {
    this.buttons?.attr('aria-disabled', String(!OnlineCheck.isOnline()));
    this.buttons?.toggleClass('progress', this.isRunning);
  }

  private choose(reportTypes: ReportKind[]): void {
    if (!OnlineCheck.isOnline() || this.isRunning) return;
    const [first] = this.source.getTasks();
    if (!first) return notify('warning', 'project.remarks.noRemarksForDocument');
    // Said before the user has filled in a form for nothing.
    if (!RIGHTS.some((right) => Acl.hasAccessByEntity(right, first))) return notify('error', 'system.forbiddenError');
    // A link may lead to another project while the user fills in the form.
    const shown = { projectId: findProjectId(first, this.source.getProjectId()), filters: this.source.getFilters() };
    const address = Route.location();
    openReportCreator({
      reportTypes,
      reportFormData: ReportUtils.createReportFormData(ReportUtils.getReportDateFromTask(first), first.code),
      isMultiTaskOnly: true,
      useEnableScrolling: true,
      onApply: (report) => {
        const isHere = Route.location() === address;
        // The tasks may have gone meanwhile.
        if (isHere && !this.source.getTasks().length) return notify('warning', toDelivery(report.reportKind).noTasks);
        // A search that was typed just before the tap has only begun since.
        return this.generate({ ...shown, ...(isHere && { filters: this.source.getFilters() }), ...report });
      },
    });
  }

  /** The former user's document may still be under way. The next one can have his made at once. */
  forgetUser(): void {
    this.runs.drop();
    this.setRunning(false);
  }

  private async generate(params: ChosenReport & ReportParams): Promise<void> {
    if (this.isRunning) return;
    const { failed, mailed } = toDelivery(params.reportKind);
    void tellOfUnsent([ObjectType.TASK], params.projectId);
    const isSameUser = sameUser();
    const isNewest = this.runs.next();
    this.setRunning(true);
    try {
      const reports = DomainContextProvider.controllerByType(ObjectType.REPORT);
      const { url = '' } = await (mailed ? reports.createEmailReport(params) : reports.createReport(params));
      if (!isSameUser()) return;
      if (mailed) notify('info', mailed);
      else ProjectHelper.prepareDownloadContext(StorageHelper.toStorageUrl(url), 'project.remarks.reportLink');
    } catch (failure) {
      if (isSameUser()) showFailure(failure, (isRequestFailure(failure) && failure.message) || failed);
    } finally {
      if (isNewest()) this.setRunning(false);
    }
  }

  private setRunning(isRunning: boolean): void {
    this.isRunning = isRunning;
    this.update();
  }
}
