import { BaseApiService } from '~/server/rest/BaseApiService';
import { MAY_BE_CREATED } from '~/server/rest/failures/RequestFailure';
import type { HttpRequest } from '~/server/rest/HttpRequest';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { ReportTemplateChoice } from './ReportTemplateChoice';

export class ReportApiService extends BaseApiService<PlainItem> {
  getAllReportWithParams(query: QueryParams): HttpRequest<PlainItem[]> {
    return this.getItems(query);
  }

  /** The templates that fit. */
  getReportTypes(query: QueryParams): HttpRequest<ReportTemplateChoice[]> {
    return this.restService.get(`${this.resourcePath}/types`, { queryParams: query });
  }

  getAllReportsIds(query: QueryParams): HttpRequest<string[]> {
    return this.restService.get(`${this.resourcePath}/ids`, { queryParams: query });
  }

  createReport(body: object): HttpRequest<PlainItem> {
    return this.restService.post(this.resourcePath, { data: body, timeoutErrorMessage: MAY_BE_CREATED });
  }

  /** Returns the ids of the removed reports. */
  removeReports(ids: readonly string[]): HttpRequest<string[]> {
    return this.restService.delete(this.resourcePath, { data: ids });
  }

  /** The token opens an archive of the reports, without a session. */
  async getTokenToReports(ids: readonly string[]): Promise<string> {
    // A second token for the same reports does no harm.
    const options = { data: ids, isRepeatable: true };
    const answer = await this.restService.post<{ token?: string } | undefined>(
      `${this.resourcePath}/download`,
      options,
    );
    return answer?.token ?? '';
  }
}
