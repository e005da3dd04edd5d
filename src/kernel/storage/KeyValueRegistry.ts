const values = new Map<string, unknown>();

/** Values that one page hands to another during one run. */
export const KeyValueRegistry = {
  set<T>(key: string, value: T): T {
    values.set(key, value);
    return value;
  },
  get: <T = unknown>(key: string) => values.get(key) as T | undefined,
  remove(key: string): void {
    values.delete(key);
  },
};
