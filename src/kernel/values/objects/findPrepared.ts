import equal from 'fast-deep-equal';
import { compareWith } from './compareWith';
import { isPlainObject } from './isPlainObject';
import { findNumbers, omitMembers } from './rowNumbers';

type Rows = readonly unknown[];

/**
 * Two people have begun the same list. Returns the rows that its form seems to have prepared for both, such as the parts of a building: without
 * them, each would be there twice. A prepared row is known by something that no other one has, besides its number, and one of the two has left it
 * as it was. Rows in which both have entered something may be about two things, which must not be mixed.
 */
export function findPrepared(latest: Rows, own: Rows): Rows {
  const numbers = findNumbers([latest, own]);
  const lists = [latest, own].map((rows) => compareWith(rows.map((row) => omitMembers(row, numbers))));
  const isInAll = (name: string) =>
    [...latest, ...own].every((row) => isPlainObject(row) && typeof row[name] === 'number');
  const isLeft = (row: unknown, other: unknown) => {
    if (!isPlainObject(row) || !isPlainObject(other)) return false;
    const isFilledIn = Object.keys(other).length > Object.keys(row).length;
    // A sum is zero until somebody fills in its row. So may be an answer, but not in all rows.
    const isBegunSum = (name: string) => isFilledIn && row[name] === 0 && isInAll(name);
    return Object.keys(row).every((name) => equal(row[name], other[name]) || isBegunSum(name));
  };
  const rows = latest.map((row, index) => {
    const other = own[index];
    return [row, other].find((each) => isLeft(each, each === row ? other : row));
  });
  const end = rows.findIndex((row, index) => !lists.every((compare) => compare(row).has(index)));
  const prepared = end < 0 ? rows : rows.slice(0, end);
  return prepared.length > 1 ? prepared : [];
}
