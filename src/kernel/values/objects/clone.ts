/** Copies an object by way of JSON: members without a JSON form are dropped and dates become texts. */
export function clone<T>(value: T): T {
  return typeof value === 'object' && value !== null ? (JSON.parse(JSON.stringify(value)) as T) : value;
}
