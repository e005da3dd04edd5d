import { ClientException } from '~/kernel/base/ClientException';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { tellIfCreated } from '~/server/rest/failures/tellIfCreated';
import type { ContextParts } from '~/data/core/ContextDescription';
import { LargeQueryRequestProcessor } from './LargeQueryRequestProcessor';
import type { Report } from './Report';
import type { ReportApiService } from './ReportApiService';

export interface ReportParams {
  projectId?: string;
  /** The report type that the template makes. */
  type?: string;
  templateId?: string;
  name?: string;
  number?: string;
  /** Only its local calendar day counts. */
  date?: Date | null;
  reportDateForName?: string;
  /** Which tasks the document is about. */
  filters?: Readonly<Record<string, unknown>>;
}

/** Midnight UTC of a date's local calendar day. */
const toReportDate = (date: Date): number => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());

/** Makes and removes reports. Failures reach the caller, who shows them. */
export class ReportController {
  private readonly service;
  private readonly repository;
  private readonly api;

  constructor({
    service,
    repository,
    api,
  }: Pick<ContextParts<Report, ReportApiService, unknown>, 'service' | 'repository' | 'api'>) {
    this.service = service;
    this.repository = repository;
    this.api = api;
  }

  /** With a task the document becomes an attachment of it. */
  createReport(params: ReportParams, taskId?: string): Promise<Report> {
    return this.create(params, taskId ? { notifyByEmail: false, attachToTasks: [taskId] } : {});
  }

  /** The server mails the document to the user when it is ready. */
  createEmailReport(params: ReportParams, taskId?: string): Promise<Report> {
    return taskId ? this.createReport(params, taskId) : this.create(params, { notifyByEmail: true });
  }

  removeReport(id: string): Promise<boolean> {
    if (!id) throw new ClientException("Can't remove report with empty id");
    return this.service.remove([id]);
  }

  /** Returns the ids of the removed reports. If the server refuses some, rejects with a `PartialFailure`. */
  removeReports(ids: readonly string[]): Promise<string[]> {
    return LargeQueryRequestProcessor.processRequest((piece) => this.api.removeReports(piece), ids);
  }

  /** Returns the token of an archive of the reports: see `DownloadService`. */
  getTokenToReports(ids: readonly string[]): Promise<string> {
    return this.api.getTokenToReports(ids);
  }

  /** The report has no id yet, so the request is never repeated: the server would make a second one. */
  private async create(
    { projectId, type, templateId, name, number, date, reportDateForName, filters = {} }: ReportParams,
    delivery: object,
  ): Promise<Report> {
    const body = {
      ...{ projectId, type, templateId, name, number, reportDateForName },
      reportDate: date ? toReportDate(date) : null,
      filters: Object.keys(filters).length ? filters : undefined,
      ...delivery,
    };
    ErrorReporterModule.captureMessage(body);
    return this.repository.toEntity(await tellIfCreated(async () => this.api.createReport(body)));
  }
}
