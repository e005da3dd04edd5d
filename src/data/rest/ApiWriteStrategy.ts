import type { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import { sameUser } from '~/server/session/sameUser';
import type { PlainItem } from '../core/entity/PlainItem';
import type { WriteStrategy } from '../core/WriteStrategy';
import { addsGroup, keepOthers } from '../queue/keepOthers';
import { SharedLists } from '../queue/SharedLists';
import { sendPatch } from './sendPatch';

/** Writes to the type's REST resource at once. */
export class ApiWriteStrategy implements WriteStrategy {
  constructor(private readonly api: BaseApiService<PlainItem>) {}

  create(item: Partial<PlainItem>): Promise<PlainItem> {
    return this.api.createItem(item as PlainItem).asPromise();
  }

  async update(
    before: PlainItem,
    after: PlainItem,
    _changes?: unknown,
    isUncertain = false,
  ): Promise<PlainItem | undefined> {
    const isSameUser = sameUser();
    const patch = await this.keepOthers(before, createPatch(before, after), isUncertain);
    // After a logout, the next user must not send it. Rejects like a cancelled request.
    if (!isSameUser()) throw undefined;
    const [item] = await sendPatch(this.api, [before.id], patch);
    return item;
  }

  async remove(ids: readonly string[]): Promise<boolean> {
    return Boolean(await this.api.deleteItem(ids));
  }

  /** A colleague may have added photos to the same list, or begun the same group of a form, and this browser not have heard of it yet. */
  private async keepOthers(
    before: PlainItem,
    patch: PatchOperation[],
    isUncertain: boolean,
  ): Promise<PatchOperation[]> {
    const ids = [before.id];
    // Then `before` lacks the list, and what the user had removed would come back.
    const known = patch.filter(({ op }) => !isUncertain || op !== 'add');
    const formerLists = SharedLists.pick(before, known);
    const mayMeetOthers = formerLists || patch.some(addsGroup);
    const [stored] = mayMeetOthers ? await this.api.getItems({ ids, includeArchived: true }) : [];
    return stored ? keepOthers(SharedLists.merge(patch, stored, [{ ids, patch, formerLists }]), stored) : patch;
  }
}
