import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** Booked times. A new one comes as an update. */
export const CalendarEventEntriesEvents = eventTable('calendar-event-entries', {
  onCalendarEventUpdated: busEvent<[changes: ItemChanges<'calendarEvent'>]>(),
  onCalendarEventRemove: busEvent<[ids: Readonly<IdMap>]>(),
});
