import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, flag, list, record, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { RELATION_TYPE } from '~/vocabulary/RELATION_TYPE';

/** A filled form as it is stored. Screens use `FormInstance`, which follows the hooks of the form. */
export class StoredFormInstance extends entityClass(ObjectType.FORM_INSTANCE, TypedIdentifiable, {
  formId: text,
  title: text,
  /** What the filled form belongs to, such as a checkboard. */
  parentId: text,
  owner: text,
  /** The entered values by the fields of the form's scheme. */
  data: record(),
  createdDate: time,
  /** Free content of whoever created it. */
  metadata: record(),
  /** Ids of users. */
  reviewers: list(),
  isArchived: flag,
  updatedDate: entityOnly(time),
  /** How two users or entities belong together, by their ids joined with "_". */
  relationsData: entityOnly(record<Record<string, Partial<Record<RELATION_TYPE, true>>>>()),
}) {}
