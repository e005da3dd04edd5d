import { entityClass } from '~/data/core/entityClass';
import { list, record, text } from '~/data/core/fields';
import { TypedIdentifiable } from '~/data/core/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A scheme of fields, which people fill in as form instances. */
export class Form extends entityClass(ObjectType.FORM, TypedIdentifiable, {
  title: text,
  code: text,
  scheme: record(),
  /** Ids of tags. */
  tags: list(),
}) {}
