import { eventTable } from '../eventTable';

/**
 * Booked times. `onCalendarEventUpdated`, also for a new one: {id, type, ...changes}; `onCalendarEventRemove`: {[id]:
 * true}.
 */
export const CalendarEventEntriesEvents = eventTable('calendar-event-entries', [
  'onCalendarEventUpdated',
  'onCalendarEventRemove',
]);
