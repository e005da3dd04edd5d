import equal from 'fast-deep-equal';
import { mergeEdits, type MergeOptions } from '~/kernel/values/objects/mergeEdits';

type Values = Readonly<Record<string, unknown>>;

/** Returns the fields of the received version that change when the user's edits are laid over it. */
export function layEdits(base: object, shown: object, received: object, options?: MergeOptions): Values {
  const merged = Object.entries(mergeEdits(base, received, shown, options));
  return Object.fromEntries(merged.filter(([field, value]) => !equal(value, (received as Values)[field])));
}
