import { tellIfCreated } from '~/server/rest/failures/tellIfCreated';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { StrapiReportTemplate } from './StrapiReportTemplate';
import type { StrapiReportTemplateApiService } from './StrapiReportTemplateApiService';

export class StrapiReportTemplateController {
  private readonly api;

  constructor({ api }: Pick<ContextParts<StrapiReportTemplate, StrapiReportTemplateApiService, unknown>, 'api'>) {
    this.api = api;
  }

  /** Resolves when the server has begun; the document appears among the reports. */
  generateReport(templateId: string, formData: unknown, filters: object): Promise<void> {
    return tellIfCreated(() => this.api.generateReport(templateId, formData, filters));
  }
}
