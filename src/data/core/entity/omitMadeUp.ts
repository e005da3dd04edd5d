import isEqual from 'fast-deep-equal';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';

/** An emptied value is kept as null, and in the phone's database as an empty text. */
const isMissing = (value: unknown) => value === undefined || value === null || value === '';

/**
 * An entity has defaults for what the server's record lacks, and a patch must neither replace nor remove these. Takes
 * them out of the values before a change, and out of those after it unless they have changed.
 */
export function omitMadeUp<Values extends object>(before: Values, after: Values, record: object): [Values, Values] {
  const [former, latter, stored] = [{ ...before }, { ...after }, record] as Record<string, unknown>[];
  for (const name of Object.keys(former!)) {
    const [old, next, known] = [former![name], latter![name], stored![name]];
    if (isMissing(known)) {
      delete former![name];
      if (isEqual(old, next)) delete latter![name];
    } else if (isPlainObject(old) && isPlainObject(next) && isPlainObject(known)) {
      [former![name], latter![name]] = omitMadeUp(old, next, known);
    }
  }
  return [former, latter] as [Values, Values];
}
