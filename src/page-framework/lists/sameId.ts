/** Ids come as numbers from servers and as strings from DOM attributes. */
export const sameId = (a: unknown, b: unknown): boolean => a === b || String(a) === String(b);
