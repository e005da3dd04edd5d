import { isPlainObject } from './isPlainObject';
import { mergeById } from './mergeById';

const isFile = (entry: unknown) => isPlainObject(entry) && 'originalFileName' in entry;
const isRecord = (entry: unknown) => isPlainObject(entry) && Boolean(entry.id);
const isText = (entry: unknown) => typeof entry === 'string';
const toList = (value: unknown) => value ?? [];

/** The end of an upload, for example, only completes the record of a file, which the form may have named by its id. */
function hasSameRecords(base: readonly unknown[], local: readonly unknown[]): boolean {
  const ids = new Set(base.map((entry) => (isPlainObject(entry) ? entry.id : entry)));
  return (
    local.length === base.length && local.every((entry) => isRecord(entry) && ids.has((entry as { id: unknown }).id))
  );
}

/**
 * Merges lists of files, of records that are linked, and of texts such as chosen ids, entry by entry. A missing list is empty. Returns
 * undefined for all other lists: their order may have a meaning. A field for one choice must not get two, so a link or a text only joins
 * others where one of the versions has several.
 */
export function mergeRecords(base: unknown, received: unknown, local: unknown): unknown[] | undefined {
  const lists = [base, received, local].map(toList);
  if (!lists.every(Array.isArray)) return undefined;
  const [former, latest, own] = lists as [unknown[], unknown[], unknown[]];
  const hasSeveral = lists.some(({ length }) => length > 1);
  // The user's come first: he may be typing one of them.
  if (hasSeveral && lists.every((list) => list.every(isText))) return mergeById(former, own, latest);
  const hasFiles = lists.some((list) => list.some(isFile));
  const hasLinks = hasSeveral && lists.every((list) => list.every(isRecord));
  return hasFiles || hasLinks || hasSameRecords(former, own) ? mergeById(former, latest, own) : undefined;
}
