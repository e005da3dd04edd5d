/** Removes every member in place: others may hold the same object. */
export function clearObject(object: object): void {
  for (const key of Object.keys(object)) delete (object as Record<string, unknown>)[key];
}
