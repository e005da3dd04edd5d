/** After this long without a keystroke, the user is taken to have finished typing. */
export const SEARCH_DELAY_MS = 1000;
