import type { RestService } from '~/server/rest/RestService';

/** Deletes archived items for good, or brings them back. */
export class ArchiveServiceClass {
  constructor(private readonly restService: RestService) {}

  erase(ids: readonly string[], type: string): Promise<unknown> {
    return this.post('erase', ids, type);
  }

  restore(ids: readonly string[], type: string): Promise<unknown> {
    return this.post('restore', ids, type);
  }

  private post(action: string, ids: readonly string[], type: string): Promise<unknown> {
    return this.restService.post(`archive/${action}`, { data: { ids, type }, isRepeatable: true }).asPromise();
  }
}
