/** Returns the `figures` array of each layer record. `records` is a file's unchecked content. */
export function getFigureLists(records: unknown): unknown[][] {
  if (!Array.isArray(records)) return [];
  return records.map((record: { figures?: unknown } | null) => record?.figures).filter((list) => Array.isArray(list));
}
