import equal from 'fast-deep-equal';
import { mergeEdits } from '~/kernel/values/objects/mergeEdits';

type Values = Readonly<Record<string, unknown>>;

/** Like `layEdits`, but what the user has emptied is an edit too. */
export function layAllEdits(base: object, shown: object, received: object): Values {
  const merged = Object.entries(mergeEdits(base, received, shown));
  return Object.fromEntries(merged.filter(([field, value]) => !equal(value, (received as Values)[field])));
}
