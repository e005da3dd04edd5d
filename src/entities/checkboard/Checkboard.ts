import { entityClass } from '~/data/core/entity/entityClass';
import { text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A table in which work is accepted place by place. Its cells are filled copies of one form, its children. */
export class Checkboard extends entityClass(ObjectType.CHECKBOARD, TypedIdentifiable, {
  formId: text,
  title: text,
  /** The dictionary whose values are the rows. */
  rowReferenceName: text,
  /** The dictionary whose values are the columns. */
  columnReferenceName: text,
}) {}
