/** How many of the rows that can be selected are. */
export const SELECTION_STATUS = {
  NONE: 'NONE',
  ALL: 'ALL',
  PARTIAL: 'PARTIAL',
} as const;

export type SELECTION_STATUS = (typeof SELECTION_STATUS)[keyof typeof SELECTION_STATUS];
