import equal from 'fast-deep-equal';
import { mergeEdits } from '~/kernel/values/objects/mergeEdits';

type Values = Readonly<Record<string, unknown>>;

/**
 * Returns the fields of the received version that change when the user's edits are laid over it. Without `keepsRemovals`, a value
 * that he has emptied and somebody else has changed is filled again.
 */
export function layEdits(base: object, shown: object, received: object, keepsRemovals = true): Values {
  const merged = Object.entries(mergeEdits(base, received, shown, { keepsRemovals }));
  return Object.fromEntries(merged.filter(([field, value]) => !equal(value, (received as Values)[field])));
}
