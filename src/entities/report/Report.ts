import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { text, time } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A document that the server has made of tasks, from a template. */
export class Report extends entityClass(ObjectType.REPORT, Entity, {
  /** The name of the file, with its extension. */
  name: text,
  number: text,
  /** Midnight UTC of the day that the document names, whatever the time zone of its author. */
  reportDate: time,
  templateId: text,
  /** One of `TaskReportType`. */
  reportType: text,
  /** The path of the file in the file storage. */
  url: text,
}) {}
