export interface MatrixMap<T> {
  /** Returns `value`, or false if the key already has a value in that dimension. */
  add(key: string, value: T, dimension?: string): T | false;
  get(key: string, dimension?: string): T | undefined;
  isExist(key: string, dimension?: string): boolean;
}

const COMMON = '';

/** Creates a map with dimensions. A key that is missing in a dimension is looked up in the common one. */
export function MatrixMap<T>(): MatrixMap<T> {
  const dimensions = new Map<string, Map<string, T>>();
  const get = (key: string, dimension = COMMON) =>
    dimensions.get(dimension)?.get(key) || dimensions.get(COMMON)?.get(key);

  return {
    add(key, value, dimension = COMMON) {
      const values = dimensions.get(dimension) ?? new Map<string, T>();
      dimensions.set(dimension, values);
      if (values.get(key)) return false;
      values.set(key, value);
      return value;
    },
    get,
    isExist: (key, dimension) => Boolean(get(key, dimension)),
  };
}
