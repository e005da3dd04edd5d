/** Height of the page header in windows wider than 480 px, px. */
export const DESKTOP_HEADER = 75;
