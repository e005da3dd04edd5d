import type { ObjectType } from '~/vocabulary/ObjectType';
import { type Fields, key, text } from './fields';

/**
 * The base of entities. `type` stands on the prototype of each class, and other values behind getters: copy an entity
 * with the mapper, never by spreading it.
 */
export class TypedIdentifiable {
  static readonly fields: Fields = { id: key, type: text };
  declare id: string;
  declare readonly type: ObjectType;
}
