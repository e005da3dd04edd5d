/** What product analytics hears of. */
export const AnalyticsEvents = {
  RequestSectionOpened: 'RequestSectionOpened',
  CreateRequestPressed: 'CreateRequestPressed',
  RequestFormFilled: 'RequestFormFilled',
  RequestCreated: 'RequestCreated',
  RequestOpened: 'RequestOpened',
  RequestStatusChanged: 'RequestStatusChanged',
  InspectionDateChanged: 'InspectionDateChanged',
  LaunchFirstTime: 'LaunchFirstTime',
  SessionStart: 'SessionStart',
  RequestReceived: 'RequestReceived',
  InspectorAnsweredRequest: 'InspectorAnsweredRequest',
  NewInspectorAdded: 'NewInspectorAdded',
} as const;

export type AnalyticsEvents = (typeof AnalyticsEvents)[keyof typeof AnalyticsEvents];
