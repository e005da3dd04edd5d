import { isPlainObject } from './isPlainObject';
import { mergeById } from './mergeById';

const isFile = (entry: unknown) => isPlainObject(entry) && 'originalFileName' in entry;
/** A user or a value of a dictionary. */
export const isId = (entry: unknown): boolean => typeof entry === 'string' && /^[\da-f-]{24,36}$/i.test(entry);
/** The rows of a table can have ids, too, which people or a script have given them, such as 12 or "D-101". */
export const isRecord = (entry: unknown): boolean => isPlainObject(entry) && isId(entry.id);
const toList = (value: unknown) => value ?? [];

/** The end of an upload, for example, only completes the record of a file, which the form may have named by its id. */
function hasSameRecords(base: readonly unknown[], local: readonly unknown[]): boolean {
  const ids = new Set(base.map((entry) => (isPlainObject(entry) ? entry.id : entry)));
  return (
    local.length === base.length && local.every((entry) => isRecord(entry) && ids.has((entry as { id: unknown }).id))
  );
}

/**
 * Merges lists of files, of linked records, and of ids, entry by entry. Returns undefined for all other lists. A field
 * for one choice must not get two: a link or an id only joins others in a field that `isMultiple`, or where one of the
 * versions has several.
 */
export function mergeRecords(
  base: unknown,
  received: unknown,
  local: unknown,
  isMultiple = false,
): unknown[] | undefined {
  const lists = [base, received, local].map(toList);
  if (!lists.every(Array.isArray)) return undefined;
  const [former, latest, own] = lists as [unknown[], unknown[], unknown[]];
  const hasSeveral = isMultiple || lists.some(({ length }) => length > 1);
  const hasFiles = lists.some((list) => list.some(isFile));
  const hasLinks =
    hasSeveral && (lists.every((list) => list.every(isRecord)) || lists.every((list) => list.every(isId)));
  return hasFiles || hasLinks || hasSameRecords(former, own) ? mergeById(former, latest, own) : undefined;
}
