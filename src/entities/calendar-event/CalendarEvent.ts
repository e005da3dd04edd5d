import { entityClass } from '~/data/core/entity/entityClass';
import { key, list, record, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { RelationsData } from '../inspection-request/RelationsData';

/** A time that is booked in the calendars of some users. */
export class CalendarEvent extends entityClass(ObjectType.CALENDAR_EVENT, TypedIdentifiable, {
  id: key,
  type: text,
  /** Its first line is the title. */
  comment: text,
  createdDate: time,
  startTime: time,
  endTime: time,
  relationsData: record<RelationsData>(),
  owner: text,
  /** Kept by the server, for filters. */
  assignedTo: list(),
}) {}
