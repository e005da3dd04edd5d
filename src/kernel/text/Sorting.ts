/** Sorts records in place by a field, the largest value first, or the smallest with `isReversed`. */
export function Sorting<T>(list: T[], field = 'name' as keyof T, isReversed = false): T[] {
  list.sort((a, b) => (a[field] > b[field] ? -1 : a[field] < b[field] ? 1 : 0));
  return isReversed ? list.reverse() : list;
}
