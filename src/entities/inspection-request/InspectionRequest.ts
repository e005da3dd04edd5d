import { entityClass } from '~/data/core/entity/entityClass';
import { flag, key, list, record, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { RelationsData } from './RelationsData';

/** Somebody asks for an inspection on site. The answers of its form are a form instance, its time a calendar event. */
export class InspectionRequest extends entityClass(ObjectType.INSPECTION_REQUEST, TypedIdentifiable, {
  id: key,
  type: text,
  /** Counted by the server. */
  numberplate: text,
  /** The id of a value in the dictionary that the request's type names. */
  status: text,
  title: text,
  description: text,
  calendarEventId: text,
  createdDate: time,
  updatedDate: time,
  startTime: time,
  endTime: time,
  relationsData: record<RelationsData>(),
  owner: text,
  /** Ids of users. */
  reviewers: list(),
  /** Kept by the server, for filters. */
  assignedTo: list(),
  formInstanceId: text,
  typeId: text,
  isArchived: flag,
}) {}
