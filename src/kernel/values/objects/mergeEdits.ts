import equal from 'fast-deep-equal';
import { deepCopy } from './deepCopy';
import { isPlainObject } from './isPlainObject';
import { mergeRecords } from './mergeRecords';

type Values = Readonly<Record<string, unknown>>;

function mergeValue(base: unknown, received: unknown, local: unknown): unknown {
  if (equal(base, local)) return deepCopy(received);
  if (!isPlainObject(local) || !isPlainObject(received ?? {})) {
    return deepCopy(mergeRecords(base, received, local) ?? local);
  }
  return merge(isPlainObject(base) ? base : {}, (received ?? {}) as Values, local);
}

function merge(base: Values, received: Values, local: Values): Values {
  const keys = new Set([...Object.keys(received), ...Object.keys(local)]);
  const merged = [...keys].map((key) => [key, mergeValue(base[key], received[key], local[key])] as const);
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

/**
 * Lays the user's unsaved edits over a newly received version. Edits are what differs between `local` and `base`, the
 * version that the user began with, removed members included. Records are merged member by member; a changed list replaces
 * the received one whole, unless `mergeRecords` can merge it. The result shares nothing with the versions, so that further edits
 * leave them as they are.
 */
export function mergeEdits<T extends object>(base: T, received: T, local: T): T {
  return merge(base as Values, received as Values, local as Values) as T;
}
