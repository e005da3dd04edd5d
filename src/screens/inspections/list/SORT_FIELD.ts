/** What the list can be sorted by, in the order of the menu. */
export const SORT_FIELD = {
  CREATED_DATE: 'createdDate',
  UPDATED_DATE: 'updatedDate',
  INSPECTION_DATE: 'startTime',
  TITLE: 'title',
} as const;

export type SORT_FIELD = (typeof SORT_FIELD)[keyof typeof SORT_FIELD];

export const SORT_FIELD_DATA = {
  createdDate: { title: 'common:sort.createdDate', uiTestId: 'sortByCreateDate' },
  updatedDate: { title: 'common:sort.updatedDate', uiTestId: 'sortByUpdatedDate' },
  startTime: { title: 'common:sort.inspectionDate', uiTestId: 'sortByInspectionDate' },
  title: { title: 'common:sort.title', uiTestId: 'sortByTitle' },
} as const satisfies Record<SORT_FIELD, object>;

export interface SortParams {
  field: SORT_FIELD;
  /** Ascending. Usually the newest, or the last of the alphabet, comes first. */
  isReverse: boolean;
}
