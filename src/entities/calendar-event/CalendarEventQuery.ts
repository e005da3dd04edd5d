import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { matchSchedule } from '../inspection-request/matchSchedule';
import type { ScheduleFilters } from '../inspection-request/ScheduleFilters';
import type { CalendarEvent } from './CalendarEvent';

type EventFilters = Pick<ScheduleFilters, 'id' | 'owner' | 'assignedTo' | 'inspectionDate'>;

export class CalendarEventQuery extends Query<CalendarEvent> {
  getWhereCalendarEventList(filters: EventFilters, options?: ReadOptions): Promise<CalendarEvent[]> {
    return this.search(matchSchedule(filters), options);
  }
}
