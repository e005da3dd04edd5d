import type { PatchOperation } from './createPatch';
import { MAY_BE_CREATED } from './failures/RequestFailure';
import type { HttpRequest } from './HttpRequest';
import type { QueryParams } from './QueryBuilder';
import { ANSWER_TIMEOUT_MS, type RestService } from './RestService';

/** One REST resource. Types whose server offers more derive from it and add paths on the same client. */
export class BaseApiService<Item = unknown> {
  constructor(
    protected readonly restService: RestService,
    protected readonly resourcePath: string,
  ) {}

  getItems(query?: QueryParams): HttpRequest<Item[]> {
    return this.restService.get(this.resourcePath, { queryParams: query });
  }

  find(query?: QueryParams): HttpRequest<Item[]> {
    return this.restService.get(`${this.resourcePath}/find`, { queryParams: query });
  }

  /** The search of the platform server's resources. */
  search(query?: QueryParams): HttpRequest<Item[]> {
    return this.restService.get(`${this.resourcePath}/search`, { queryParams: query });
  }

  /** The values that the filter of that name can take. */
  getItemsForFilter(name: string, query?: QueryParams): HttpRequest<Item[]> {
    return this.restService.get(`${this.resourcePath}/filter/${name}`, { queryParams: query });
  }

  /** The server recognises a repeated creation by the item's id; without one it would create a second item. */
  createItem(item: Item): HttpRequest<Item> {
    const hasId = item instanceof Object && 'id' in item && Boolean(item.id);
    return this.restService.post(this.resourcePath, {
      data: item,
      isRepeatable: hasId,
      timeout: ANSWER_TIMEOUT_MS,
      timeoutErrorMessage: MAY_BE_CREATED,
    });
  }

  patchItem(ids: readonly string[], patch: readonly PatchOperation[]): HttpRequest<Item[]> {
    return this.restService.patch(this.resourcePath, { data: { ids, patch } });
  }

  deleteItem(body: unknown): HttpRequest {
    return this.restService.delete(this.resourcePath, { data: body });
  }

  /** The resource of another type on the same server. */
  getSibling(type: string): BaseApiService<Item> {
    return new BaseApiService(this.restService, `/${type}`);
  }

  getPath(): string {
    return this.resourcePath;
  }
}
