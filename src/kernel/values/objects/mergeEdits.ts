import equal from 'fast-deep-equal';
import { deepCopy } from './deepCopy';
import { isGroup } from './isGroup';
import { isPlainObject } from './isPlainObject';
import { mergeIdLists } from './mergeIdLists';
import { mergeMarks } from './mergeMarks';
import { isId, isRecord, mergeRecords } from './mergeRecords';
import { mergeRows } from './mergeRows';

type Values = Readonly<Record<string, unknown>>;

export interface MergeOptions {
  /** By default, what the user has emptied stays empty even if it was received with another value. */
  keepsRemovals?: boolean;
  /** Whether several users or values of a dictionary can be chosen at this path. By default, that is guessed. */
  isMultiple?: (path: string) => boolean;
}

/** What people have filled in lies in this field of a form. */
const ANSWER = /^\/?data\//;

/** A field for one person, link or value of a dictionary has a list, too, and must not get two. */
const isOneChoice = (lists: readonly (readonly unknown[])[]) =>
  lists.every(({ length }) => length < 2) &&
  lists.flat().every((entry) => typeof entry === 'number' || isId(entry) || isRecord(entry));

function mergeAnswers(
  path: string,
  base: unknown,
  received: unknown,
  local: unknown,
  options: MergeOptions,
): unknown[] | undefined {
  const [former, latest, own] = [base ?? [], received ?? [], local ?? []];
  if (!ANSWER.test(path) || !Array.isArray(former) || !Array.isArray(latest) || !Array.isArray(own)) return undefined;
  if (isOneChoice([former, latest, own])) return undefined;
  // Prepared rows appear with an answer that others may not have given. Those that are still empty stay.
  if (received === undefined && own.some(isPlainObject)) return own;
  return mergeRows(former, latest, own, (...row) => mergeValue(`${path}/row`, ...row, options));
}

/** Forms leave out what is empty, also a group that was stored as null, or by a program in PHP as an empty list. */
const isLeftOut = (base: unknown, local: unknown) =>
  local === undefined && [null, '', []].some((empty) => equal(empty, base));

function mergeValue(path: string, base: unknown, received: unknown, local: unknown, options: MergeOptions): unknown {
  if (equal(base, local) || isLeftOut(base, local)) return received;
  if (equal(base, received)) return local;
  const ids = mergeIdLists(path, base, received, local);
  if (ids) return ids;
  const records =
    mergeRecords(base, received, local, options.isMultiple?.(path)) ??
    mergeAnswers(path, base, received, local, options);
  if (records) return records.length ? records : local && records;
  const marks = mergeMarks(base, received, local);
  if (marks) return marks;
  if (local === undefined && isGroup(base) && isGroup(received)) {
    const left = merge(base, received, {}, options, `${path}/`);
    return Object.keys(left).length ? left : undefined;
  }
  if ((local ?? undefined) === undefined && options.keepsRemovals === false) return received;
  if (!isPlainObject(local) || !isPlainObject(received ?? {})) return local;
  return merge(isPlainObject(base) ? base : {}, (received ?? {}) as Values, local, options, `${path}/`);
}

/** A field of a form may be called "constructor". */
const read = (values: Values, key: string) => (Object.hasOwn(values, key) ? values[key] : undefined);

function merge(base: Values, received: Values, local: Values, options: MergeOptions, group = ''): Values {
  const keys = new Set([...Object.keys(received), ...Object.keys(local)]);
  const merged = [...keys].map(
    (key) => [key, mergeValue(group + key, read(base, key), read(received, key), read(local, key), options)] as const,
  );
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

/**
 * Lays the user's unsaved edits over a newly received version. Edits are what differs between `local` and `base`, the
 * version that the user began with, removed members included. Records are merged member by member. A changed list
 * replaces the received one whole, unless it is a set of ids or its entries can be merged, and so does a place on
 * another drawing. The result shares nothing with the versions.
 */
export function mergeEdits<T extends object>(base: T, received: T, local: T, options: MergeOptions = {}): T {
  return deepCopy(merge(base as Values, received as Values, local as Values, options)) as T;
}
