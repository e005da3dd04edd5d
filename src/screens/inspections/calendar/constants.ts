export const VIEW_TYPE = {
  MONTH: 'month',
  WEEK: 'week',
  WORK_WEEK: 'work_week',
  DAY: 'day',
  AGENDA: 'agenda',
} as const;

export type ViewType = (typeof VIEW_TYPE)[keyof typeof VIEW_TYPE];

export const NAVIGATE_ACTION_TYPE = { PREV: 'PREV', NEXT: 'NEXT', TODAY: 'TODAY', DATE: 'DATE' } as const;

/** The height of the band with the names of the days, px. */
export const HEADER_HEIGHT = 56;

/** The gap on each side of an item, px. */
export const INDENT_BETWEEN_EVENT = 2;

/** The item of a request whose inspection has not been booked yet. */
export const NEW_CALENDAR_EVENT_ID = 'newCalendarEvent';
