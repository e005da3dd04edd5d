/** The figures of each layer record in what a file holds, which may be anything. */
export function getFigureLists(records: unknown): unknown[][] {
  if (!Array.isArray(records)) return [];
  return records.map((record: { figures?: unknown } | null) => record?.figures).filter((list) => Array.isArray(list));
}
