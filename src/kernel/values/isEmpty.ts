/** True when a value has no enumerable member: nothing, an empty text, an empty list, an object without members. */
export function isEmpty(value: unknown): boolean {
  if (value === null || value === undefined) return true;
  return !Object.keys(value).length;
}
