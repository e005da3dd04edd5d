import { IdentifiableUtils } from './IdentifiableUtils';

type Test<T> = (item: T, index: number) => unknown;
type Visit<T> = (item: T, index: number, list: readonly T[]) => unknown;

function removeAt(list: unknown[], index: number): void {
  if (index >= 0) list.splice(index, 1);
}

/** Helpers for lists. A visitor that returns false ends its walk. */
export const ArrayUtils = {
  isArray: Array.isArray,

  forEach<T>(list: readonly T[], visit: Visit<T>): void {
    for (let index = 0; index < list.length; index++) if (visit(list[index]!, index, list) === false) return;
  },

  /** From the last item to the first, so that the visitor may remove the item it is given. */
  forEachReversed<T>(list: readonly T[], visit: Visit<T>): void {
    for (let index = list.length - 1; index >= 0; index--) if (visit(list[index]!, index, list) === false) return;
  },

  /** Visits the items that pass a test. */
  forSome<T>(list: readonly T[], test: Test<T>, visit: Visit<T>): void {
    ArrayUtils.forEach(list, (item, index) => (test(item, index) ? visit(item, index, list) : undefined));
  },

  /** Null and undefined results are left out. */
  map: <T, R>(list: readonly T[], convert: (item: T, index: number) => R | null | undefined): R[] =>
    list.map(convert).filter((result) => result !== null && result !== undefined) as R[],

  filter: <T>(list: readonly T[], test: Test<T>): T[] => list.filter(test),

  reduce: <T, R>(list: readonly T[], start: R, join: (result: R, item: T, index: number) => R): R =>
    list.reduce(join, start),

  /** Looks for a value, or for one that passes a test. */
  contains: <T>(list: readonly T[], wanted: T | Test<T>): boolean =>
    typeof wanted === 'function' ? list.some(wanted as Test<T>) : list.includes(wanted),

  getFirst: <T>(list: readonly T[], test: Test<T>): T | undefined => list.find(test),

  getPos: <T>(list: readonly T[], test: Test<T>): number => list.findIndex(test),

  /** Appends one by one: spreading a long list into `push` overflows the stack. */
  push: <T>(list: T[], items: readonly T[]): void => {
    for (const item of items) list.push(item);
  },

  clearArray(list: unknown[]): void {
    list.length = 0;
  },

  removeItem: <T>(list: T[], item: T): void => removeAt(list, list.indexOf(item)),

  removeItemById: <T extends { id: unknown }>(list: T[], id: T['id']): void =>
    removeAt(list, IdentifiableUtils.getIndexById(list, id)),
};
