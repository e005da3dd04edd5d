import equal from 'fast-deep-equal';
import { isPlainObject } from './isPlainObject';

type Rows = readonly unknown[];

const toAnswers = (row: unknown) =>
  // A new row may have only its defaults yet, which others have, too. So the whole row counts as an answer, and so does
  // which fields are filled in: scripts number the rows anew.
  Object.entries(isPlainObject(row) ? { ...row, '': row, ' ': Object.keys(row).sort() } : { row }).map(
    // Scripts count the rows, and add them up, so a number says less about a row than a text.
    ([name, value]) => [`${name} ${JSON.stringify(value)}`, typeof value === 'number' ? 1 : 2] as const,
  );

/** Pairs the rows in order, in the way in which the most answers are the same. */
function pairRows(rows: Rows, former: Rows): number[] {
  const formerAnswers = former.map((row) => new Map(toAnswers(row)));
  const shared = rows
    .map(toAnswers)
    .map((answers) =>
      formerAnswers.map((known) =>
        answers.reduce((sum, [answer, weight]) => (known.has(answer) ? sum + weight : sum), 0),
      ),
    );
  // How many answers can be the same from this row and this place on.
  const most = [...rows, undefined].map(() => [...former, undefined].map(() => 0));
  const pair = (index: number, place: number) => shared[index]![place]! + most[index + 1]![place + 1]!;
  for (let index = rows.length - 1; index >= 0; index--)
    for (let place = former.length - 1; place >= 0; place--)
      most[index]![place] = Math.max(pair(index, place), most[index + 1]![place]!, most[index]![place + 1]!);
  let place = 0;
  return rows.map((_, index) => {
    for (; place < former.length; place++) {
      const best = most[index]![place];
      if (best === pair(index, place)) return place++;
      if (best !== most[index]![place + 1]) break;
    }
    return -1;
  });
}

/**
 * Returns for each row the place of the former one that it was made of, or -1 for a new one. Rows have no ids, but stay
 * in order.
 */
export function findPlaces(rows: Rows, former: Rows): number[] {
  const isLeft = (index: number) => equal(rows.at(index), former.at(index));
  const length = Math.min(rows.length, former.length);
  // A long list changes in few rows. Comparing all with all would be felt at each key.
  let start = 0;
  while (start < length && isLeft(start)) start++;
  let end = 0;
  while (rows.length <= former.length && end < length - start && isLeft(-1 - end)) end++;
  const pairs = pairRows(rows.slice(start, rows.length - end), former.slice(start, former.length - end));
  return [
    ...rows.slice(0, start).keys(),
    ...pairs.map((place) => (place < 0 ? place : place + start)),
    ...rows.slice(rows.length - end).map((_, index) => former.length - end + index),
  ];
}
