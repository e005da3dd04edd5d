/** The minutes between two cells of the time view. */
export const MINUTE_STEP = 5;
