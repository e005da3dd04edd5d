/** Height of the page header in windows up to 480 px wide, px. */
export const MOBILE_HEADER = 50;
