/** True if a value has no enumerable member: null, undefined, '', [] or {}. */
export function isEmpty(value: unknown): boolean {
  if (value === null || value === undefined) return true;
  return !Object.keys(value).length;
}
