export interface MatrixMap<T> {
  /** Gives the stored value, or false when the key has one already. */
  add(key: string, value: T, dimension?: string): T | false;
  get(key: string, dimension?: string): T | undefined;
  isExist(key: string, dimension?: string): boolean;
}

const COMMON = '';

/** Makes a map with dimensions: what a dimension lacks is taken from the common one. */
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
