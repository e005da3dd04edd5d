export const SortOrder = {
  ASCENDING: 'ASCENDING',
  DESCENDING: 'DESCENDING',
} as const;

export type SortOrder = (typeof SortOrder)[keyof typeof SortOrder];
