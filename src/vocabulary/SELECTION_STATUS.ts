/** Whether none, all or some of the selectable rows are selected. */
export const SELECTION_STATUS = {
  NONE: 'NONE',
  ALL: 'ALL',
  PARTIAL: 'PARTIAL',
} as const;

export type SELECTION_STATUS = (typeof SELECTION_STATUS)[keyof typeof SELECTION_STATUS];
