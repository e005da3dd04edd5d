import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { CRUDRepository } from '~/data/core/CRUDRepository';
import { Query } from '~/data/core/specification/Query';
import type { Report } from './Report';
import type { ReportApiService } from './ReportApiService';
import type { ReportTemplateChoice } from './ReportTemplateChoice';

export class ReportQuery extends Query<Report> {
  constructor(
    repository: CRUDRepository<Report>,
    private readonly api: ReportApiService,
  ) {
    super(repository);
  }

  async getAllReportWithParams(query: QueryParams): Promise<Report[]> {
    return this.repository.toEntities(await this.api.getAllReportWithParams(query));
  }

  getReportTypes(query: QueryParams): Promise<ReportTemplateChoice[]> {
    return this.api.getReportTypes(query).asPromise();
  }

  getAllReportsIds(query: QueryParams): Promise<string[]> {
    return this.api.getAllReportsIds(query).asPromise();
  }
}
