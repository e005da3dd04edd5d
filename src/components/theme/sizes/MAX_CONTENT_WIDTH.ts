/** Widest content column of a screen, px. */
export const MAX_CONTENT_WIDTH = 1500;
