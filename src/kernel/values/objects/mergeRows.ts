import equal from 'fast-deep-equal';
import { findPlaces } from './findPlaces';

type Rows = readonly unknown[];

const isEmpty = (row: unknown) => equal(row ?? {}, {});

/**
 * Merges the rows of a list that two people have changed. `merge` is for a row that both still have. One that either
 * has removed goes, unless the other has changed it. New rows come last, those of the user after all others.
 */
export function mergeRows(
  former: Rows,
  latest: Rows,
  own: Rows,
  merge: (former: unknown, latest: unknown, own: unknown) => unknown,
): unknown[] {
  const [latestPlaces, ownPlaces] = [findPlaces(latest, former), findPlaces(own, former)];
  const kept = latest.flatMap((row, index) => {
    const place = latestPlaces[index]!;
    const before = former[place];
    if (place < 0 || !ownPlaces.includes(place)) return equal(row, before) ? [] : [row];
    const other = own[ownPlaces.indexOf(place)];
    // Each has begun something else in a row that was still empty.
    const areTwo = isEmpty(before) && !isEmpty(row) && !isEmpty(other) && !equal(row, other);
    return areTwo ? [row, other] : [merge(before, row, other)];
  });
  const added = latest.filter((_, index) => latestPlaces[index]! < 0);
  const isNew = (row: unknown, place: number) =>
    place < 0 ? !added.some((other) => equal(row, other)) : !latestPlaces.includes(place) && !equal(row, former[place]);
  const rows = [...kept, ...own.filter((row, index) => isNew(row, ownPlaces[index]!))];
  const isTicked = (list: Rows) => new Set(list).size === list.length && list.every((row) => typeof row === 'string');
  // What both have ticked is ticked once.
  return [former, latest, own].every(isTicked) ? [...new Set(rows)] : rows;
}
