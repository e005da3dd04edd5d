/** The record's own value of a key; when it has none, the given value is stored and returned. */
export function getOrCreate<T>(record: Record<string, T>, key: string, value: T): T {
  if (!Object.hasOwn(record, key)) record[key] = value;
  return record[key]!;
}
