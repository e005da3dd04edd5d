import equal from 'fast-deep-equal';
import { isPlainObject } from './isPlainObject';

/** A form names a file by its record, or by its id alone. */
const idOf = (item: unknown) => (isPlainObject(item) ? item.id : item);

/**
 * Lays the records that the user has changed since `base` over the received list. Returns undefined if nobody else has changed the
 * list, or if `local` has other records than `base`: then the user has edited the list itself. The end of an upload, for example,
 * only completes the record of a file.
 */
export function mergeRecords(base: unknown, received: unknown, local: unknown): unknown[] | undefined {
  if (!Array.isArray(base) || !Array.isArray(received) || !Array.isArray(local)) return undefined;
  if (equal(base, received)) return undefined;
  const ids = new Set(base.map(idOf));
  const isKnown = (item: unknown) => isPlainObject(item) && Boolean(item.id) && ids.has(item.id);
  if (local.length !== base.length || !local.every(isKnown)) return undefined;
  const changed = local.filter((item) => !base.some((former) => equal(former, item)));
  return received.map((item: unknown) => changed.find((edit) => idOf(edit) === idOf(item)) ?? item);
}
