import { AppConfig } from '~/kernel/config/AppConfig';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { RestService } from '~/server/rest/RestService';
import type { DictionaryValue } from './Dictionary';

/** A dictionary as the content store describes it. Its own tables have no `meta` or are marked as `system`. */
export interface DictionaryCollection {
  collection: string;
  meta?: { hidden?: boolean; system?: boolean; note?: string; template?: string } | null;
}

/** The content store, which the platform server relays. */
export class DictionaryApiService {
  constructor(
    private readonly restService: Pick<RestService, 'get'>,
    private readonly resourcePath: string,
  ) {}

  getCollections(): Promise<DictionaryCollection[]> {
    return this.read('/collections', { limit: -1 });
  }

  getDictionaryValuesByType(collection: string, queryParams: QueryParams): Promise<DictionaryValue[]> {
    return this.read(`/items/${encodeURIComponent(collection)}`, queryParams);
  }

  getDictionaryValueById(collection: string, id: string | number): Promise<DictionaryValue | undefined> {
    return this.read(`/items/${encodeURIComponent(collection)}/${encodeURIComponent(id)}`);
  }

  private async read<Answer>(path: string, queryParams?: QueryParams): Promise<Answer> {
    const { apiToken } = AppConfig.directus ?? {};
    const headers: Record<string, string> = apiToken ? { authorization: `Bearer ${apiToken}` } : {};
    const request = this.restService.get<{ data: Answer }>(this.resourcePath + path, { queryParams, headers });
    return (await request.asPromise()).data;
  }
}
