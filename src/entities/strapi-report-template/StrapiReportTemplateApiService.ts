import { BaseApiService } from '~/server/rest/BaseApiService';
import { MAY_BE_CREATED } from '~/server/rest/failures/RequestFailure';
import type { PlainItem } from '~/data/core/entity/PlainItem';

export class StrapiReportTemplateApiService extends BaseApiService<PlainItem> {
  /** Never repeated after a lost connection: each request makes a document. */
  async generateReport(docTemplateId: string, formData: unknown, filters: object): Promise<void> {
    const options = { data: { docTemplateId, formData, filters }, timeoutErrorMessage: MAY_BE_CREATED };
    await this.restService.post(`${this.resourcePath}/generateReport`, options);
  }
}
