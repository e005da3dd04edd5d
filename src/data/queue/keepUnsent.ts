import type { PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';
import { findChangedPaths } from '../core/ItemWrites';
import { applyPatch, readPointer } from './applyPatch';
import type { PatchData } from './CommandDto';
import { keepOthers } from './merging/keepOthers';
import { splitGroups } from './merging/omitDefaults';
import { SharedLists } from './merging/SharedLists';

/** An event holds only the fields that have changed. */
const inFieldsOf = (changes: PlainItem, patch: readonly PatchOperation[]) =>
  patch.filter(({ path }) => readPointer(path)[0]! in changes);

/**
 * A list that others have begun, too, stays as the user has it until it is sent. Only then the form is read, which may
 * have prepared the same rows for both.
 */
function layOver(changes: PlainItem, update: PatchData): PlainItem {
  const patch = splitGroups(inFieldsOf(changes, update.patch), changes);
  const formerLists = Object.fromEntries(
    Object.entries(update.formerLists ?? {}).filter(([, former]) => former.length > 0),
  );
  return applyPatch(changes, keepOthers(SharedLists.merge(patch, changes, [{ ...update, formerLists }]), changes));
}

/**
 * Lays the user's updates over an event that is older than they are. What others have added to the same lists stays.
 */
export const keepUnsent = (changes: PlainItem, updates: readonly PatchData[] = []): PlainItem =>
  updates.reduce(layOver, changes);

/** Whether the item, or the event of a change, has what the patch sets. */
export function shows(changes: PlainItem, patch: readonly PatchOperation[]): boolean {
  const known = inFieldsOf(changes, patch);
  return known.length ? !findChangedPaths(applyPatch(changes, known), changes).length : !patch.length;
}
