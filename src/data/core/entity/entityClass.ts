import type { ObjectType } from '~/vocabulary/ObjectType';
import { EntityMapper } from './EntityMapper';
import type { Fields, FieldValues } from './fields';
import type { TypedIdentifiable } from './TypedIdentifiable';

/** A class whose objects the mapper can make. */
export interface EntityClass<E extends TypedIdentifiable = TypedIdentifiable> {
  new (): E;
  readonly fields: Fields;
}

/**
 * Makes the class of an entity type, which named classes extend. Its own fields follow those of the base; a list that
 * names the id itself is complete, and gives the phone's table just these columns.
 */
export function entityClass<Type extends ObjectType, Base extends TypedIdentifiable, F extends Fields>(
  type: Type,
  base: EntityClass<Base>,
  ownFields: F,
): EntityClass<Base & FieldValues<Omit<F, 'id' | 'type'>> & { readonly type: Type }> {
  const fields = 'id' in ownFields ? ownFields : { ...base.fields, ...ownFields };
  class TypeBase extends (base as EntityClass) {
    static override readonly fields: Fields = fields;

    toJSON(): object {
      return EntityMapper.toPlainObject(this);
    }
  }
  Object.defineProperty(TypeBase.prototype, 'type', { value: type, enumerable: true });
  return TypeBase as unknown as ReturnType<typeof entityClass<Type, Base, F>>;
}
