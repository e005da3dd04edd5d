/** Without a key for so long, the user has finished typing. */
export const SEARCH_DELAY_MS = 1000;
