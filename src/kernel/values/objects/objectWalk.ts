/** Visits the members of a record in key order; a visitor that returns false ends the walk. */
export function objectWalk<T>(
  record: Readonly<Record<string, T>> | null | undefined,
  visit: (key: string, value: T, index: number) => unknown,
): void {
  for (const [index, [key, value]] of Object.entries(record ?? {}).entries()) {
    if (visit(key, value, index) === false) return;
  }
}
