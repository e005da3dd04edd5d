/** Whether the items of a displayed view can be selected. */
export enum ViewMode {
  NOT_SELECTABLE = 0,
  SELECTABLE = 1,
  /** A click opens an item until the user begins to select. */
  SWITCHABLE = 2,
}
