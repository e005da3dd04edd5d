import equal from 'fast-deep-equal';
import { isPlainObject } from './isPlainObject';
import { isId } from './mergeRecords';

type Rows = readonly unknown[];
type Merge = (former: unknown, latest: unknown, own: unknown) => unknown;

/** Groups of fields, or several choices each, that a list repeats. One that is still empty is null. Records that are linked all have an id. */
const areGroups = (rows: Rows) =>
  rows.every((row) => typeof row === 'object') && rows.some((row) => !isPlainObject(row) || !row.id);
const isValue = (row: unknown) => row === null || typeof row === 'string' || typeof row === 'number';

/** Whether most of what was there still is. Two people may add to the same group, and to the same list in it. */
function isKept(value: unknown, former: unknown): boolean {
  if (equal(value, former)) return true;
  const hasMost = <Part>(parts: readonly Part[], isThere: (part: Part) => boolean) =>
    parts.filter(isThere).length * 2 > parts.length;
  if (Array.isArray(value) && Array.isArray(former))
    return hasMost(former, (entry) => value.some((other) => equal(other, entry)));
  if (!isPlainObject(value) || !isPlainObject(former)) return false;
  return hasMost(Object.keys(former), (name) => isKept(value[name], former[name]));
}

/**
 * A text is edited in its place. Of a group most fields must still be the same, or it may be another one that has taken the place. Two people
 * may fill in the same empty row, each with his own.
 */
function isEdited(row: unknown, former: unknown): boolean {
  if (former === null) return false;
  if (!isPlainObject(row) && !isPlainObject(former)) return true;
  return isKept(row, former);
}

/** Returns for each row the place of the former row that it was made of, or -1 for a new one. */
function findPlaces(rows: Rows, former: Rows): number[] {
  const places = rows.map(() => -1);
  const free = new Set(former.keys());
  const finds: readonly ((row: unknown, index: number) => number | undefined)[] = [
    (row, index) => (equal(row, former[index]) ? index : undefined),
    (row) => [...free].find((place) => equal(row, former[place])),
    (row, index) => (isEdited(row, former[index]) ? index : undefined),
  ];
  for (const find of finds) {
    for (const [index, row] of rows.entries()) {
      const place = places[index]! < 0 ? find(row, index) : undefined;
      if (place !== undefined && free.delete(place)) places[index] = place;
    }
  }
  return places;
}

/** Whether two people have answered the same open question differently. As one row, it would lose an answer and mix what belongs to two. */
function areApart([former, latest, own]: Rows): boolean {
  if (!isPlainObject(former) || !isPlainObject(latest) || !isPlainObject(own)) return false;
  const isAnswer = (value: unknown) => value !== null && isValue(value);
  return Object.keys(own).some((name) => {
    const [before, theirs, mine] = [former[name], latest[name], own[name]];
    return !isAnswer(before) && isAnswer(theirs) && isAnswer(mine) && theirs !== mine;
  });
}

/** Whether `row` is what the user had typed of his own row when a save took it whose answer was lost. */
function isBegun(row: unknown, own: unknown): boolean {
  if (row === null || equal(row, own)) return true;
  if (Array.isArray(row)) return Array.isArray(own) && row.every((entry, index) => isBegun(entry, own[index]));
  if (typeof row === 'string') return typeof own === 'string' && own.startsWith(row);
  return isPlainObject(row) && isPlainObject(own) && Object.keys(row).every((name) => isBegun(row[name], own[name]));
}

/** A field for one choice must not get two. It never holds an empty row, as a list does in which somebody is about to type. */
function isOneChoice(former: Rows, latest: Rows, own: Rows): boolean {
  const isText = (value: unknown) => typeof value === 'string' && !isId(value);
  const lists = [former, latest, own];
  return lists.every((list) => list.length < 2 && !list.includes(null)) && ![...latest, ...own].every(isText);
}

/** The members in which a script numbers the rows. Whoever removes one changes them in all that follow, and has edited none of these. */
const findNumbers = (lists: readonly Rows[]): string[] =>
  Object.keys(lists.flat().find(isPlainObject) ?? {}).filter((name) =>
    lists.every((rows) => rows.every((row, index) => !isPlainObject(row) || row[name] === index + 1)),
  );

/**
 * Merges lists of a form to which several people add: repeated groups, rows of text, and what is ticked. `merge` is for a group that two
 * people have changed. The user's order stays, and what others have added follows. With `mayHoldOwn`, a row that begins like one of the
 * user's is his own. Returns undefined for a list that is replaced whole.
 */
export function mergeRows(
  former: Rows,
  latest: Rows,
  own: Rows,
  merge: Merge,
  mayHoldOwn = false,
): unknown[] | undefined {
  const all = [former, latest, own].flat();
  if (!areGroups(all) && (!all.every(isValue) || isOneChoice(former, latest, own))) return undefined;
  // Else the number may be all that tells two rows apart.
  const isRenumbered = [latest, own].some((rows) => rows.length < former.length);
  const numbers = isRenumbered ? findNumbers([former, latest, own]) : [];
  const toContent = (row: unknown) =>
    numbers.length && isPlainObject(row)
      ? Object.fromEntries(Object.entries(row).filter(([name]) => !numbers.includes(name)))
      : row;
  const isSameRow = (row: unknown, other: unknown) => equal(toContent(row), toContent(other));
  const find = (rows: Rows) => findPlaces(rows.map(toContent), former.map(toContent));
  const [latestPlaces, ownPlaces] = [find(latest), find(own)];
  for (const [index, place] of ownPlaces.entries()) {
    const there = latestPlaces.indexOf(place);
    const versions = [former[place], latest[there], own[index]].map(toContent);
    // The other answer may be the user's former one.
    if (!mayHoldOwn && areApart(versions)) ownPlaces[index] = latestPlaces[there] = -1;
  }
  const changed = own.filter((row, index) => !isSameRow(row, former[ownPlaces[index]!]));
  const isOwn = (row: unknown) => changed.some((other) => (mayHoldOwn ? isBegun(row, other) : equal(row, other)));
  const merged = own.flatMap((row, index) => {
    const place = ownPlaces[index]!;
    const there = latestPlaces.indexOf(place);
    if (place < 0 || (there < 0 && !isSameRow(row, former[place]))) return [row];
    if (there >= 0) return [merge(former[place], latest[there], row)];
    if (latestPlaces[place] !== -1) return [];
    // Somebody else has replaced the row.
    latestPlaces[place] = place;
    return [latest[place]];
  });
  const added = latest.filter((row, index) => {
    const place = latestPlaces[index]!;
    return !isOwn(row) && (place < 0 || !(ownPlaces.includes(place) || isSameRow(row, former[place])));
  });
  const hasRepeats = [former, latest, own].some((list) => new Set(list).size < list.length);
  // What both have ticked is ticked once.
  const rows = hasRepeats ? [...merged, ...added] : [...new Set([...merged, ...added])];
  const places = findPlaces(rows, latest);
  const isSame = rows.length === latest.length && rows.every((row, index) => equal(row, latest[places[index]!]));
  return isSame ? [...latest] : rows;
}
