import equal from 'fast-deep-equal';
import { compareWith } from './compareWith';
import { isPlainObject } from './isPlainObject';
import { isId, isRecord } from './mergeRecords';
import { findNumbers, omitMembers } from './rowNumbers';

type Rows = readonly unknown[];
type Merge = (former: unknown, latest: unknown, own: unknown) => unknown;

/** Groups of fields, or several choices each, that a list repeats. One that is still empty is null. Records that are linked all have an id. */
const areGroups = (rows: Rows) => rows.every((row) => typeof row === 'object') && !rows.every(isRecord);
const isValue = (row: unknown) => row === null || typeof row === 'string' || typeof row === 'number';

/** Returns how much a row still has of one former row, defaults included. */
const getShare = (row: unknown, former: unknown): number => compareWith([former])(row).get(0) ?? 0;

/** Whether the row has all that the former one had, and perhaps more. */
const isFilledIn = (row: unknown, former: unknown) =>
  isPlainObject(row) && isPlainObject(former) && Object.keys(former).every((name) => equal(row[name], former[name]));

const toTexts = (row: unknown) =>
  isPlainObject(row) ? Object.fromEntries(Object.entries(row).filter(([, value]) => typeof value === 'string')) : row;

/** Whole words, as "Flat 12" is another flat than "Flat 1". */
const toWords = (text: unknown) => ` ${(String(text).match(/[\p{L}\d]+/gu) ?? []).join(' ')} `;

/**
 * Whether the texts that this row has changed only got longer, and the other row has left them alone: inspectors add there what they see at their
 * next visit. All must have, as another defect that is "not done" is no addition to one that is "done".
 */
const isContinued = (row: unknown, other: unknown, former: unknown) => {
  if (!isPlainObject(row) || !isPlainObject(other) || !isPlainObject(former)) return false;
  const changed = Object.entries(former).filter(([name, text]) => typeof text === 'string' && row[name] !== text);
  const isAddedTo = ([name, text]: [string, unknown]) =>
    other[name] === text && toWords(row[name]).includes(toWords(text));
  return changed.length > 0 && changed.every(isAddedTo);
};

/** Returns for each row the place of the former row that it was made of, or -1 for a new one. The most alike find each other first. */
function findPlaces(rows: Rows, former: Rows): number[] {
  const places = rows.map(() => -1);
  const free = new Set(former.keys());
  const take = (index: number, place = -1) => {
    if (places[index]! < 0 && free.delete(place)) places[index] = place;
  };
  for (const [index, row] of rows.entries()) if (equal(row, former[index])) take(index, index);
  // A row that has only been filled in keeps its place. In a list of flats, an added row can look like it, save for its number.
  const isLeft = (row: unknown) => former.some((other) => equal(row, other));
  for (const [index, row] of rows.entries())
    if (places[index]! < 0 && isFilledIn(row, former[index]) && !isLeft(row)) take(index, index);
  for (const [index, row] of rows.entries()) {
    const place = places[index]! < 0 ? [...free].find((each) => equal(row, former[each])) : undefined;
    take(index, place);
  }
  const compare = compareWith(former);
  const pairs = rows.flatMap((row, index) => {
    const finds = places[index]! < 0 ? [...compare(row).keys(), index] : [];
    // In a table of floors and doors, a row does not become another one by being the only bad one now.
    return finds.map((place) => ({ index, place, share: getShare(row, former[place]), way: Math.abs(index - place) }));
  });
  for (const { index, place } of pairs.toSorted((a, b) => b.share - a.share || a.way - b.way)) take(index, place);
  return places;
}

/**
 * Whether each row still has something that only the former one at its place had, such as its name: none was added or removed. A single row has
 * all to itself, defaults included, so that this would say nothing.
 */
function areInPlace(rows: Rows, former: Rows): boolean {
  const compare = compareWith(former);
  return former.length > 1 && rows.length === former.length && rows.every((row, index) => compare(row).has(index));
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

/**
 * Merges lists of a form to which several people add: repeated groups, rows of text, and what is ticked. `merge` is for a group that two
 * people have changed. The user's order stays, and what others have added follows. With `mayHoldOwn`, a row that begins like one of the
 * user's is his own. `scripted` names what only a script gives the rows. Returns undefined for a list that is replaced whole.
 */
export function mergeRows(
  former: Rows,
  latest: Rows,
  own: Rows,
  merge: Merge,
  mayHoldOwn = false,
  scripted: readonly string[] = [],
): unknown[] | undefined {
  const all = [former, latest, own].flat();
  if (!areGroups(all) && (!all.every(isValue) || isOneChoice(former, latest, own))) return undefined;
  // A sum that a script has begun to give since then differs where somebody has filled in a row, and is nobody's answer.
  // The rows of others lack it if a rule has opened the column for this user alone: then it holds his answers.
  const hasMember = (name: string) => (row: unknown) => isPlainObject(row) && row[name] !== undefined;
  const newSums = scripted.filter((name) => !former.some(hasMember(name)) && latest.every(hasMember(name)));
  const numbers = [...findNumbers([own], [former, latest]), ...newSums];
  const withoutNumbers = (row: unknown) => omitMembers(row, numbers);
  const isNoneRemoved = Math.min(latest.length, own.length) >= former.length;
  // As long as nobody has removed a row, its number may be all that tells it from another one.
  const hasTwins = new Set(former.map((row) => JSON.stringify(withoutNumbers(row)))).size < former.length;
  const toContent = (rows: Rows) => (isNoneRemoved && hasTwins ? rows : rows.map(withoutNumbers));
  const [base, theirs, mine] = [toContent(former), toContent(latest), toContent(own)];
  // In a prepared table, most of a row can be what a script works out, and would make it look like another one.
  const isPrepared = areInPlace(theirs, base) && areInPlace(mine, base);
  const toPlaces = (rows: Rows) => (isPrepared ? [...rows.keys()] : findPlaces(rows, base));
  const [latestPlaces, ownPlaces] = [toPlaces(theirs), toPlaces(mine)];
  const isChanged = (row: unknown, place: number) => place < 0 || !equal(row, base[place]);
  const changed = own.filter((_, index) => isChanged(mine[index], ownPlaces[index]!));
  const isOwn = (row: unknown) => changed.some((other) => (mayHoldOwn ? isBegun(row, other) : equal(row, other)));
  // With the numbers, which may be all that tells two rows apart.
  const compare = compareWith(former);
  const compareTexts = compareWith(former.map(toTexts));
  /** A text is edited in its place. If less than half of what tells a group apart is left, another one has taken its place. */
  const isEdited = (row: unknown, index: number, place: number) => {
    if (!isPlainObject(former[place])) return former[place] !== null;
    // Whoever changes an amount also changes the sums that a script makes of it, perhaps in all rows. The name stays.
    if (isFilledIn(row, toTexts(former[place])) && compareTexts(row).has(place)) return true;
    if ((compare(row).get(place) ?? 0) >= 0.5) return true;
    // As long as nobody has removed a row, what it shares with others, such as defaults, counts as well.
    return isNoneRemoved && index === place && getShare(row, former[place]) > 0.5;
  };
  const merged = new Set<number>();
  const kept = own.flatMap((row, index) => {
    const place = ownPlaces[index]!;
    const isByUser = isChanged(mine[index], place);
    const there = place < 0 ? -1 : latestPlaces.indexOf(place);
    if (there < 0) return isByUser ? [row] : [];
    const isByBoth = isByUser && isChanged(theirs[there], place);
    const isSameRow = (version: unknown, at: number, other: unknown) =>
      isEdited(version, at, place) || isContinued(version, other, former[place]);
    const areEdited = () =>
      isPrepared || (isSameRow(row, index, latest[there]) && isSameRow(latest[there], there, row));
    // The other answer may be the user's former one.
    const isOneRow = () =>
      areEdited() && (mayHoldOwn || !areApart([former[place], latest[there], row].map(withoutNumbers)));
    if (isByBoth && !isOneRow()) return [row];
    merged.add(there);
    return [merge(former[place], latest[there], isByUser ? row : omitMembers(row, newSums))];
  });
  const added = latest.filter(
    (row, index) => !merged.has(index) && isChanged(theirs[index], latestPlaces[index]!) && !isOwn(row),
  );
  const hasRepeats = [former, latest, own].some((list) => new Set(list).size < list.length);
  // What both have ticked is ticked once.
  const rows = hasRepeats ? [...kept, ...added] : [...new Set([...kept, ...added])];
  const places = findPlaces(rows, latest);
  const isSame = rows.length === latest.length && rows.every((row, index) => equal(row, latest[places[index]!]));
  return isSame ? [...latest] : rows;
}
