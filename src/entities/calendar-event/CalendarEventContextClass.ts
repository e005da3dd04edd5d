import { describeContext } from '~/data/core/ContextDescription';
import { CalendarEventEntriesEvents } from '~/vocabulary/events/entities/CalendarEventEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasSchedule } from '../hasSchedule';
import { ApiReadScheduleStrategy } from '../inspection-request/ApiReadScheduleStrategy';
import { CalendarEvent } from './CalendarEvent';
import { CalendarEventController } from './CalendarEventController';
import { CalendarEventQuery } from './CalendarEventQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    calendarEvent: { controller: CalendarEventController; query: CalendarEventQuery };
  }
}

const { onCalendarEventUpdated, onCalendarEventRemove } = CalendarEventEntriesEvents;
const events = { CREATE: onCalendarEventUpdated, UPDATE: onCalendarEventUpdated, DELETE: onCalendarEventRemove };

export const CalendarEventContextClass = describeContext({
  name: ObjectType.CALENDAR_EVENT,
  entity: CalendarEvent,
  endpoint: '/calendar-events',
  events,
  localEvents: events,
  writes: 'queue',
  cache: true,
  hasPermission: hasSchedule,
  searchesServerFirst: true,
  reader: ApiReadScheduleStrategy,
  query: CalendarEventQuery,
  controller: CalendarEventController,
});
