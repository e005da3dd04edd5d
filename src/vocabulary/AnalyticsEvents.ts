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

/** The events that carry properties. */
interface AnalyticsProperties {
  /** `by_participant`: the user is the request's owner or one of its reviewers. */
  RequestOpened: { by_participant: boolean };
  /** `by_author`: the user is the request's owner. */
  InspectionDateChanged: { date_changed: boolean; time_changed: boolean; by_author: boolean };
}

/** An event and, if it has any, its properties. */
export type AnalyticsEventArgs =
  | [event: Exclude<AnalyticsEvents, keyof AnalyticsProperties>]
  | {
      [Event in keyof AnalyticsProperties]: [event: Event, properties: AnalyticsProperties[Event]];
    }[keyof AnalyticsProperties];
