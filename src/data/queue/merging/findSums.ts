import isEqual from 'fast-deep-equal';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import { logFailure } from '~/server/rest/failures/logFailure';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../../core/DomainContextProvider';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { applyPatch, readPointer } from '../applyPatch';
import type { PatchData } from '../CommandDto';
import { SAVED_DATE } from './FormField';

const read = (item: unknown, path: string) => readPath(item, readPointer(path)) ?? null;

const isEmpty = (value: unknown) => (value ?? '') === '';

/** Whether each answer still has a value, perhaps another one. */
const keepsAnswers = (before: unknown, after: unknown): boolean =>
  before instanceof Object
    ? Object.entries(before).every(([name, value]) => keepsAnswers(value, (Object(after) as PlainItem)[name]))
    : isEmpty(before) || !isEmpty(after);

/** Whether somebody else has changed what the update changes, and the user had not seen that. */
function hasMetOthers(stored: PlainItem, { formerLists = {}, entered = {} }: PatchData): boolean {
  // A phone doesn't keep the date of a form's last save, which thus always differs.
  const { [SAVED_DATE]: _date, ...answers } = entered;
  const values = Object.entries(answers).map(([path, { seen }]) => [path, seen[0] ?? null] as const);
  const lists = Object.entries(formerLists).map(([path, list]) => [path, list.length ? list : null] as const);
  return [...values, ...lists].some(([path, former]) => !isEqual(former, read(stored, path)));
}

/**
 * Returns what the hooks of a form work out anew once the answers of several people are merged, such as the total of its tables: that of the user
 * lacks the rows of the others. Hooks may also count the saves or name who has saved. They would change that in the stored form, too, so it is
 * left out. What they empty stays until somebody saves the form and sees it.
 */
export async function findSums(
  stored: PlainItem,
  merged: readonly PatchOperation[],
  updates: readonly PatchData[],
): Promise<PatchOperation[]> {
  if (!stored.formId || !updates.some((update) => hasMetOthers(stored, update))) return [];
  try {
    const instances = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
    // `applyPatch` would leave null in place of an emptied answer, and a hook may count it as zero.
    const values = merged.map(({ path, value }) => ({ op: 'add' as const, path, value }));
    const latest = applyPatch(stored, values);
    const [former, completed] = await Promise.all([stored, latest].map((item) => instances.complete(item)));
    return createPatch(latest, completed).filter(
      ({ op, path, value }) =>
        op !== 'remove' && isEqual(read(former, path), read(stored, path)) && keepsAnswers(read(latest, path), value),
    );
  } catch (failure) {
    logFailure('the sums of a merged form could not be worked out', failure);
    return [];
  }
}
