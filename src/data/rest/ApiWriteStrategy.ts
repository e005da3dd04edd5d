import type { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';
import type { WriteStrategy } from '../core/WriteStrategy';
import { addsGroup } from '../queue/merging/keepOthers';
import { sendMerged } from '../queue/merging/sendMerged';
import { SharedLists } from '../queue/merging/SharedLists';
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
    const ids = [before.id];
    const patch = createPatch(before, after);
    // Then `before` lacks the list, and what the user had removed would come back.
    const known = patch.filter(({ op }) => !isUncertain || op !== 'add');
    const data = { ids, patch, formerLists: SharedLists.pick(before, known) };
    // A colleague may have added photos to the same list, or begun the same group of a form, and this browser not have
    // heard of it yet.
    const mayMeetOthers = data.formerLists || patch.some(addsGroup);
    if (!mayMeetOthers) return (await sendPatch(this.api, ids, patch))[0];
    // What is sent again is no mere default of the form, which `sendMerged` looks for among the additions.
    const sent = isUncertain
      ? patch.map((each) => (each.op === 'add' ? { ...each, op: 'replace' as const } : each))
      : patch;
    return (await sendMerged(this.api, { ...data, patch: sent }, [data]))[0];
  }

  async remove(ids: readonly string[]): Promise<boolean> {
    return Boolean(await this.api.deleteItem(ids));
  }
}
