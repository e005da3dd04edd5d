import { entityClass } from '~/data/core/entity/entityClass';
import { list, text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Its further fields differ from dictionary to dictionary. */
export interface DictionaryValue {
  id: string | number;
  name?: string;
  /** Null at the top of a tree. */
  parent_id?: string | number | null;
  isFolder?: boolean;
  [field: string]: unknown;
}

/** A named list of values, such as statuses or materials. */
export class Dictionary extends entityClass(ObjectType.DICTIONARY, TypedIdentifiable, {
  /** The same name as the id. */
  dictionaryType: text,
  /** What people call it. */
  name: text,
  /** How a value is written: "${code} ${name}". */
  template: text,
  values: list<DictionaryValue>(),
}) {}
