/** What inspection requests and calendar events are filtered by. */
export const FILTER_TYPE = {
  TITLE: 'title',
  STATUS: 'status',
  OWNER: 'owner',
  ASSIGNED_TO: 'assignedTo',
  CREATE_DATE: 'createdDate',
  INSPECTION_DATE: 'inspectionDate',
} as const;

export type FILTER_TYPE = (typeof FILTER_TYPE)[keyof typeof FILTER_TYPE];
