import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import { logFailure } from '~/server/rest/failures/logFailure';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../../core/DomainContextProvider';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { applyPatch, readPointer } from '../applyPatch';

/**
 * Returns the numbers that the hooks of a form work out anew from the merged answers, such as the total of a table:
 * that of the user lacks the rows of the others.
 */
export async function findSums(stored: PlainItem, merged: readonly PatchOperation[]): Promise<PatchOperation[]> {
  if (!stored.formId) return [];
  try {
    const instances = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
    // A removed answer would become null, which a hook may count as zero.
    const values = merged.map(({ path, value }) => ({ op: 'add' as const, path, value }));
    const latest = applyPatch(stored, values);
    const completed = await instances.complete(latest);
    // What a hook changes each time, such as a count of the saves, is no sum.
    const again = await instances.complete(completed);
    return createPatch(latest.data, (completed as PlainItem).data, '/data').filter(
      ({ path, value }) => typeof value === 'number' && value === readPath(again, readPointer(path)),
    );
  } catch (failure) {
    logFailure('the sums of a merged form could not be worked out', failure);
    return [];
  }
}
