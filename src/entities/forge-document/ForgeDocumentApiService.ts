import { BaseApiService } from '~/server/rest/BaseApiService';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { PlainItem } from '~/data/core/entity/PlainItem';

export class ForgeDocumentApiService extends BaseApiService<PlainItem> {
  async getToken(params: QueryParams): Promise<string> {
    const path = `${this.resourcePath}/getToken`;
    const [document] = await this.restService.get<{ token: string }[]>(path, { queryParams: params });
    if (!document) throw new Error('The server gives no token for this model');
    return document.token;
  }
}
