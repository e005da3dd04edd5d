import { entityClass } from '~/data/core/entity/entityClass';
import { key, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** What kind of inspection can be asked for: its form and its statuses. */
export class InspectionRequestType extends entityClass(ObjectType.INSPECTION_REQUEST_TYPE, TypedIdentifiable, {
  id: key,
  type: text,
  formId: text,
  title: text,
  createdDate: time,
  /** The name of the dictionary that holds the statuses. */
  directusCollectionName: text,
}) {}
