import isEqual from 'fast-deep-equal';
import { deepCopy } from '~/kernel/values/objects/deepCopy';
import type { EntityClass } from './entityClass';
import type { Field } from './fields';
import { readNumber } from './readNumber';
import { readText } from './readText';
import type { TypedIdentifiable } from './TypedIdentifiable';

type Values = Record<string, unknown>;
type MappedField = readonly [name: string, isNested: boolean, kind: Field['kind']];

const mappedFields = new WeakMap<EntityClass, readonly MappedField[]>();

/** All fields but `type`, which is defined on the class. */
function getMappedFields(entityClass: EntityClass): readonly MappedField[] {
  let fields = mappedFields.get(entityClass);
  if (!fields) {
    fields = Object.entries(entityClass.fields)
      .filter(([name, { only }]) => name !== 'type' && only !== 'column')
      .map(([name, { kind }]) => [name, kind === 'list' || kind === 'record', kind]);
    mappedFields.set(entityClass, fields);
  }
  return fields;
}

const classOf = <E extends TypedIdentifiable>(entity: E) => entity.constructor as EntityClass<E>;

/**
 * An entity without its class's default values: with them, a patch would replace fields that the server does not have.
 */
function makeBlank<E extends TypedIdentifiable>(entityClass: EntityClass<E>): E {
  const entity = new entityClass();
  for (const [name] of getMappedFields(entityClass)) {
    if (Object.hasOwn(entity, name)) (entity as unknown as Values)[name] = undefined;
  }
  return entity;
}

/**
 * The phone's database gives an empty text for a list or a record that was never set. Programs in PHP store an empty
 * record as an empty list, and the rules of a form would refuse it.
 */
const isMissing = (value: unknown, kind: Field['kind']) =>
  value === undefined ||
  value === null ||
  (kind === 'list' ? !Array.isArray(value) : kind === 'record' && (value === '' || isEqual(value, [])));

/** The last time that a `Date` can hold. */
const LAST_TIME_MS = 8.64e15;

/**
 * Other programs fill the same servers: a name may come as a number or a record, and a time as text, as a list of its
 * parts, or in units of their own. One such item would stop the whole list.
 */
function readValue(value: unknown, kind: Field['kind']): unknown {
  if (kind === 'text') return readText(value);
  if (kind === 'flag') return value;
  const number = typeof value === 'string' ? readNumber(value, kind === 'time') : value;
  if (kind !== 'time') return number;
  return typeof number === 'number' && Math.abs(number) <= LAST_TIME_MS ? number : undefined;
}

/** Turns records into entities and back. Only what the entity's class declares takes part. */
export const EntityMapper = {
  toDomainEntity<E extends TypedIdentifiable>(entityClass: EntityClass<E>, plain: object): E {
    const entity = makeBlank(entityClass);
    for (const [name, isNested, kind] of getMappedFields(entityClass)) {
      const value = (plain as Values)[name];
      if (!isMissing(value, kind))
        (entity as unknown as Values)[name] = isNested ? deepCopy(value) : readValue(value, kind);
    }
    return entity;
  },

  toDomainEntities: <E extends TypedIdentifiable>(
    entityClass: EntityClass<E>,
    plains?: readonly object[] | null,
  ): E[] => (plains ?? []).map((plain) => EntityMapper.toDomainEntity(entityClass, plain)),

  toPlainObject(entity: TypedIdentifiable): { id: string; type: string; [field: string]: unknown } {
    const plain: Values = {};
    for (const [name, isNested] of getMappedFields(classOf(entity))) {
      const value = (entity as unknown as Values)[name];
      if (value !== undefined) plain[name] = isNested ? deepCopy(value) : value;
    }
    return { id: entity.id, type: entity.type, ...plain };
  },

  toPlainObjects: (entities: readonly TypedIdentifiable[]) =>
    entities.map((entity) => EntityMapper.toPlainObject(entity)),

  /** Keeps fields that were set to null. */
  cloneEntity<E extends TypedIdentifiable>(entity: E): E {
    const { type: _, ...fields } = EntityMapper.toPlainObject(entity);
    return Object.assign(makeBlank(classOf(entity)), fields);
  },

  /** Changes the entity and returns a copy of it. */
  updateEntity<E extends TypedIdentifiable>(entity: E, changes: E): E {
    return EntityMapper.cloneEntity(EntityMapper.updateFields(entity, EntityMapper.toPlainObject(changes)));
  },

  /** Lays the source over the target. A missing value keeps the target's; null replaces it. */
  updateFields<T extends object>(target: T, source: object): T {
    for (const [name, value] of Object.entries(source)) {
      if (name !== 'type' && value !== undefined) (target as Values)[name] = value;
    }
    return target;
  },
};
