export type FormData = Readonly<Record<string, unknown>>;

export function isEmpty(value: unknown): boolean {
  if (typeof value === 'object' && value) return !Object.keys(value).length;
  return value === undefined || value === null || value === '';
}

/** Lists keep their length: a removed item is stored as null. */
function clearEntries(value: unknown): unknown {
  if (Array.isArray(value)) return value.map((item) => (isEmpty(item) ? null : item));
  if (typeof value !== 'object' || !value) return value;
  return Object.fromEntries(Object.entries(value).filter(([, entry]) => !isEmpty(entry)));
}

/** Leaves out what the user has emptied, down to the entries of a group. Zero and false are values. */
export const clearEmptyFields = (data: FormData = {}): FormData =>
  Object.fromEntries(
    Object.entries(data)
      .map(([key, value]) => [key, clearEntries(value)] as const)
      .filter(([, value]) => !isEmpty(value)),
  );
