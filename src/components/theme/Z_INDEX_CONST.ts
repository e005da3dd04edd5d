/** Stacking levels of the window. */
export enum Z_INDEX_CONST {
  POPUP = 7,
  /** The fixed header of the older pages. */
  HEADER = 10,
  OVER_HEADER = 11,
  DEFAULT = 1400,
}
