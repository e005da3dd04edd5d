/** How the value of a view's filter is chosen. */
export const VIEW_FILTER_TYPE = {
  TEXT: 'text',
  /** From the items of another view. */
  VIEW: 'view',
  DATE: 'date',
  /** The filter is on or off; its value is fixed. */
  SWITCH: 'switch',
} as const;
