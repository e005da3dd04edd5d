import type { PatchOperation } from '~/server/rest/createPatch';
import { logFailure } from '~/server/rest/failures/logFailure';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../../core/DomainContextProvider';
import type { PlainItem } from '../../core/entity/PlainItem';
import { applyPatch } from '../applyPatch';
import type { PatchData } from '../CommandDto';
import { SAVED_DATE } from '../merging/FormField';
import { withoutSent } from '../withoutSent';

/**
 * Whether a form may no longer be changed by the user, since somebody else has saved it meanwhile: an inspector has given his verdict, for instance.
 * The user's `updates` give way to the answers in `kept`.
 */
export async function isClosed(
  stored: PlainItem,
  updates: readonly PatchData[],
  kept: readonly PatchOperation[],
): Promise<boolean> {
  const patch = updates.flatMap((update) => update.patch);
  const answers = kept.reduce(withoutSent, patch).filter(({ path }) => `${path}/`.startsWith('/data/'));
  const seen = updates.flatMap(({ entered }) => entered?.[SAVED_DATE]?.seen ?? []);
  const own = patch.filter(({ path }) => path === SAVED_DATE);
  // The user may have closed the form himself, by a save whose answer was lost.
  const isKnown = [...seen, ...own.map(({ value }) => value)].includes(stored.updatedDate ?? null);
  if (!answers.length || isKnown) return false;
  try {
    const forms = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
    return !(await forms.mayChange(stored, { data: applyPatch(stored, answers).data as Record<string, unknown> }));
  } catch (failure) {
    logFailure('the rules of a form could not be asked', failure);
    return false;
  }
}
