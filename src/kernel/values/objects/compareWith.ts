import { isGroup } from './isGroup';
import { isPlainObject } from './isPlainObject';
import { keyOf } from './mergeById';

/** The answers of a row and its groups, each with all its entries: two people may add photos to the same row. */
const toAnswers = (row: unknown, path = ''): string[][] =>
  Object.entries(isPlainObject(row) ? row : {}).flatMap(([name, value]) =>
    isGroup(value)
      ? toAnswers(value, `${path}${name}/`)
      : [[value].flat().map((entry) => `${path}${name}: ${String(keyOf(entry))}`)],
  );

/**
 * Returns how much a row still has of each former row, from 0 to 1, by its place. What several rows have, such as a default, does not tell
 * them apart and counts nothing.
 */
export function compareWith(former: readonly unknown[]): (row: unknown) => Map<number, number> {
  const answers = former.map((row) => toAnswers(row));
  const owners = new Map<string, number | undefined>();
  for (const [place, own] of answers.entries())
    for (const entry of new Set(own.flat())) owners.set(entry, owners.has(entry) ? undefined : place);
  const count = (own: string[][]) => {
    const counts = new Map<number, number>();
    for (const entries of own)
      for (const place of new Set(entries.flatMap((entry) => owners.get(entry) ?? [])))
        counts.set(place, (counts.get(place) ?? 0) + 1);
    return counts;
  };
  return (row) =>
    new Map([...count(toAnswers(row))].map(([place, found]) => [place, found / count(answers[place]!).get(place)!]));
}
