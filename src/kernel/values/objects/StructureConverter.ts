import { objectWalk } from './objectWalk';

type Key = string | number;
type Identifiable = { id: Key } | null | undefined;

/** Conversions between lists and key maps. */
export const StructureConverter = {
  /** Returns an array as it is, [] for null or undefined, and any other value in an array of one. */
  toArr<T>(value: T | T[] | null | undefined): T[] {
    if (Array.isArray(value)) return value;
    return value === null || value === undefined ? [] : [value];
  },

  arrToMap<T, V>(list: readonly T[], getKey: (item: T) => Key, getValue: (item: T) => V): Record<string, V> {
    return Object.fromEntries(list.map((item) => [getKey(item), getValue(item)]));
  },

  arrToItemToBooleanMap: (list: readonly Key[]): Record<string, true> =>
    StructureConverter.arrToMap(
      list,
      (key) => key,
      () => true,
    ),

  arrToIdToItemMap<T extends Identifiable>(list: readonly T[]): Record<string, NonNullable<T>> {
    const items = list.filter((item) => item !== null && item !== undefined);
    return StructureConverter.arrToMap(
      items,
      ({ id }) => id,
      (item) => item,
    );
  },

  /** Null and undefined results are left out. */
  mapToArr<T, R>(record: Readonly<Record<string, T>>, convert: (key: string, value: T) => R | null | undefined): R[] {
    const list: R[] = [];
    objectWalk(record, (key, value) => {
      const result = convert(key, value);
      if (result !== null && result !== undefined) list.push(result);
    });
    return list;
  },

  mapToValuesArr: <T>(record: Readonly<Record<string, T>>): T[] => Object.values(record),

  /** Turns one key or a list of keys into `{ key: true }`. A record is returned as it is. */
  toItemToBooleanMap(keys: Record<string, boolean> | Key[] | Key | null | undefined): Record<string, boolean> {
    if (typeof keys === 'object' && keys !== null && !Array.isArray(keys)) return keys;
    return StructureConverter.arrToItemToBooleanMap(StructureConverter.toArr(keys));
  },
};
