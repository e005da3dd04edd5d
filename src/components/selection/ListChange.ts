/**
 * Returns a list of ids with what the user has changed in a field. Give it the latest list: the rows on the screen may
 * be older.
 */
export type ListChange = (ids: readonly string[]) => string[];
