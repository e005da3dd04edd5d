/** Thickness of a divider, px. */
export const DIVIDER_HEIGHT = 1;
