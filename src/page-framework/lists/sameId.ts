/** Ids come as numbers from servers and as texts from elements. */
export const sameId = (a: unknown, b: unknown): boolean => a === b || String(a) === String(b);
