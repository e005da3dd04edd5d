import { BaseApiService } from '~/server/rest/BaseApiService';
import type { RestService } from '~/server/rest/RestService';
import { sameUser } from '~/server/session/sameUser';
import type { Archivable } from '../core/entity/Archivable';
import { PaginationUtils } from '../core/specification/PaginationUtils';

/** Deletes archived items for good, or brings them back. */
export class ArchiveServiceClass {
  constructor(private readonly restService: RestService) {}

  /** Leaves out what a colleague has restored since it was listed: the user may take his time over the question. */
  async erase(ids: readonly string[], type: string): Promise<unknown> {
    const isSameUser = sameUser();
    const items = new BaseApiService<Archivable & { id: string }>(this.restService, `/${type}`);
    const latest = await PaginationUtils.requestWithPagination([...ids], (some) =>
      items.getItems({ ids: some, includeArchived: true }).asPromise(),
    );
    // After a logout, the next user must not send it. Rejects like a cancelled request.
    if (!isSameUser()) throw undefined;
    const restored = new Set(latest.flatMap(({ id, archivedDate }) => (archivedDate ? [] : id)));
    const archived = ids.filter((id) => !restored.has(id));
    return archived.length ? this.post('erase', archived, type) : undefined;
  }

  restore(ids: readonly string[], type: string): Promise<unknown> {
    return this.post('restore', ids, type);
  }

  private post(action: string, ids: readonly string[], type: string): Promise<unknown> {
    return this.restService.post(`archive/${action}`, { data: { ids, type }, isRepeatable: true }).asPromise();
  }
}
