import isEqual from 'fast-deep-equal';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import { logFailure } from '~/server/rest/failures/logFailure';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../../core/DomainContextProvider';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { applyPatch, readPointer } from '../applyPatch';

const read = (item: unknown, path: string) => readPath(item, readPointer(path));

/**
 * Returns what the hooks of a form work out anew once the rows of several people are merged, such as their total: that of the user lacks the rows
 * of the others. Hooks may also count the saves or name who has saved. They would change that in the stored form, too, so it is left out.
 */
export async function findSums(
  stored: PlainItem,
  own: readonly PatchOperation[],
  merged: readonly PatchOperation[],
): Promise<PatchOperation[]> {
  const latest = applyPatch(stored, merged);
  if (!stored.formId || isEqual(latest, applyPatch(stored, own))) return [];
  try {
    const instances = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
    const [former, completed] = await Promise.all([stored, latest].map((item) => instances.complete(item)));
    return createPatch(latest, completed).filter(
      ({ op, path }) => op === 'replace' && isEqual(read(former, path), read(stored, path)),
    );
  } catch (failure) {
    logFailure('the sums of a merged form could not be worked out', failure);
    return [];
  }
}
