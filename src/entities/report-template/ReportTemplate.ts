import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { flag, record, text, time } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The file from which the server makes reports. */
export class ReportTemplate extends entityClass(ObjectType.REPORT_TEMPLATE, Entity, {
  name: text,
  /** One of `ReportKind`. */
  reportKind: text,
  lastModifiedDate: time,
  lastModifiedByUser: text,
  url: text,
  fileName: text,
  /** True when it makes one report over several tasks. */
  isMultyTasks: flag,
  sqlFields: record<unknown>(),
}) {}
