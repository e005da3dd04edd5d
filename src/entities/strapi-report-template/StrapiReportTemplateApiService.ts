import { BaseApiService } from '~/server/rest/BaseApiService';
import type { PlainItem } from '~/data/core/entity/PlainItem';

export class StrapiReportTemplateApiService extends BaseApiService<PlainItem> {
  /** Never repeated after a lost connection: each request makes a document. */
  async generateReport(docTemplateId: string, formData: unknown, filters: object): Promise<void> {
    await this.restService.post(`${this.resourcePath}/generateReport`, { data: { docTemplateId, formData, filters } });
  }
}
