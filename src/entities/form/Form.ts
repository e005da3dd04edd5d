import { entityClass } from '~/data/core/entity/entityClass';
import { list, record, text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A scheme of fields, which people fill in as form instances. */
export class Form extends entityClass(ObjectType.FORM, TypedIdentifiable, {
  title: text,
  code: text,
  scheme: record(),
  /** Ids of tags. */
  tags: list(),
}) {}
