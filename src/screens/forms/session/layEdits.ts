import equal from 'fast-deep-equal';
import { findChanges } from '~/kernel/values/objects/findChanges';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { mergeRecords } from '~/kernel/values/objects/mergeRecords';

type Values = Readonly<Record<string, unknown>>;

function layOver(base: unknown, received: unknown, edit: unknown): unknown {
  if (edit === undefined) return received;
  if (!isPlainObject(edit)) return mergeRecords(base, received, edit) ?? edit;
  const former = isPlainObject(base) ? base : {};
  const merged: Record<string, unknown> = { ...(isPlainObject(received) ? received : {}) };
  for (const [key, value] of Object.entries(edit)) merged[key] = layOver(former[key], merged[key], value);
  return merged;
}

/**
 * Returns the fields of the received version that change when the user's edits are laid over it. Edits are what `shown` has and
 * `base` has not. A record is merged member by member, and a list replaced whole unless `mergeRecords` can merge it. A member that
 * the user has emptied is no edit and takes the received value. A field that the received version has unchanged stays as the user
 * has it: that version may only be the echo of his own save.
 */
export function layEdits(base: object, shown: object, received: object): Values {
  const edits = Object.entries(findChanges(shown, base)).map(([field, edit]) => {
    const [old, former] = [(base as Values)[field], (received as Values)[field]];
    const isNews = !equal(former, old);
    return [field, former, isNews ? layOver(old, former, edit) : (shown as Values)[field]] as const;
  });
  return Object.fromEntries(edits.flatMap(([field, former, value]) => (equal(former, value) ? [] : [[field, value]])));
}
