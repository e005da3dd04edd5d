import { mergeIds } from '~/kernel/values/mergeIds';
import type { PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';
import type { PatchData } from './CommandDto';

type Lists = NonNullable<PatchData['formerLists']>;

/** `assignUsers` is missing because its order has a meaning. */
const FIELDS = ['mailingList', 'categoryIds'];

const toIds = (value: unknown) => (Array.isArray(value) ? (value as string[]) : []);
const changes = (patch: readonly PatchOperation[], field: string) => patch.findLast(({ path }) => path === `/${field}`);

/**
 * Lists of a task that several people add to. A phone may send its change days later, when the whole list would erase what colleagues
 * have added meanwhile.
 */
export const SharedLists = {
  /** Those that the patch changes, as they are in the item. */
  pick(item: PlainItem, patch: readonly PatchOperation[]): Lists | undefined {
    const fields = FIELDS.filter((field) => changes(patch, field));
    return fields.length ? Object.fromEntries(fields.map((field) => [field, toIds(item[field])])) : undefined;
  },

  /**
   * Makes the patch change the lists that the server has now. `updates` are the stored ones of the item, oldest first: the server lacks
   * them all, so the user's change begins with the oldest.
   */
  merge(patch: PatchOperation[], stored: PlainItem, updates: readonly PatchData[]): PatchOperation[] {
    return FIELDS.reduce((merged, field) => {
      const last = changes(merged, field);
      const former = updates.find((update) => changes(update.patch, field))?.formerLists?.[field];
      if (!last || !former) return merged;
      const value = mergeIds(former, toIds(stored[field]), toIds(last.value));
      const op = stored[field] ? 'replace' : 'add';
      return [...merged.filter(({ path }) => path !== last.path), { op, path: last.path, value }];
    }, patch);
  },
};
