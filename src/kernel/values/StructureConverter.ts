import { objectWalk } from './objectWalk';

type Key = string | number;
type Identifiable = { id: Key } | null | undefined;

/** Conversions between lists and key maps. */
export const StructureConverter = {
  /** A list stays, nothing becomes an empty list, any other value a list of one. */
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

  /** Calls that give no value are left out. */
  mapToArr<T, R>(record: Readonly<Record<string, T>>, convert: (key: string, value: T) => R | null | undefined): R[] {
    const list: R[] = [];
    objectWalk(record, (key, value) => {
      const result = convert(key, value);
      if (result !== null && result !== undefined) list.push(result);
    });
    return list;
  },

  mapToValuesArr: <T>(record: Readonly<Record<string, T>>): T[] => Object.values(record),

  /** A record stays as it is; keys, or one key, become a record of true. */
  toItemToBooleanMap(keys: Record<string, boolean> | Key[] | Key | null | undefined): Record<string, boolean> {
    if (typeof keys === 'object' && keys !== null && !Array.isArray(keys)) return keys;
    return StructureConverter.arrToItemToBooleanMap(StructureConverter.toArr(keys));
  },
};
