import type { Query } from './specification/Query';

/**
 * The controller and the query of each type of entity. The types' folders add theirs, so that the registry, which
 * imports no type, gives them with their methods.
 */
export interface EntityContexts {}

/** Assignability ignores `readonly`; only this comparison of two generic functions sees it. */
type IsSame<A, B> = (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? true : false;

/**
 * Events carry plain records, which lack the entity's methods and what its getters compute (`parentId`, `escapedName`).
 */
type StoredName<E, Name extends keyof E> = E[Name] extends (...args: never) => unknown
  ? never
  : IsSame<Pick<E, Name>, Readonly<Pick<E, Name>>> extends true
    ? never
    : Exclude<Name, 'id' | 'ancestry'>;

/** A list comes whole; a record may come with only the fields that have changed. */
type EventValue<Value> = Value extends readonly unknown[] ? Value : Partial<Value>;

type EventFields<E> = { [Name in keyof E as StoredName<E, Name>]?: EventValue<E[Name]> | null };

type FieldsByType = {
  [Type in keyof EntityContexts]: EntityContexts[Type] extends { query: Query<infer E> } ? EventFields<E> : unknown;
};

declare module '~/vocabulary/payloads' {
  interface ItemFields extends FieldsByType {}
}
