/** Stacking levels, from the lowest up. The dialogs and menus of the component kit lie at 1300. */
export enum Z_INDEX_CONST {
  /** Above its siblings. */
  RAISED = 1,
  /** Bars that stay in view while a list scrolls under them. */
  STICKY = 2,
  /** The tool bars over a drawing. */
  TOOLS = 4,
  /** Floating buttons and drop-down lists. */
  FLOATING = 5,
  POPUP_BACKDROP = 6,
  POPUP = 7,
  /** The fixed header of the older pages. */
  HEADER = 10,
  OVER_HEADER = 11,
  /** The row menu of the older pages. */
  MENU = 12,
  /** The cover that is shown while the app starts. */
  LOADING = 15,
  /** Notices. */
  DEFAULT = 1400,
  /** The overlay that blocks the whole screen. */
  SCREEN_OVERLAY = 9999,
}
