import type { ObjectType } from './ObjectType';

/**
 * Payloads whose types belong to lower rooms, which this room cannot import. The owner adds its type beside the
 * definition: `declare module '~/vocabulary/payloads' { interface Payloads { page: BasePageClass } }`.
 */
export interface Payloads {}

/** By entity type, the fields that its events may carry. `data/core/EntityContexts.ts` adds the types. */
export interface ItemFields {}

/** An item's id and the fields that have changed; null empties a field. A new item comes with all its fields. */
export type ItemChanges<Type extends ObjectType> = {
  id: string;
  type?: Type;
  /** Comes when the item is created, moved, copied or restored. */
  ancestry?: string;
} & (Type extends keyof ItemFields ? ItemFields[Type] : unknown);

/** A set of ids, as the keys of a record. */
export type IdMap = Record<string, true>;

/** Ids that an older collection has stored: 1 marks a new item, 2 or true a changed one. */
export type ChangedIds = Readonly<Record<string, 1 | 2 | true>>;

/**
 * The update of a type that an older collection holds too. Its context raises the changes of one item; the collection
 * raises the changed ids, or nothing. `isItemChanges` tells them apart.
 */
export type ChangesOrIds<Type extends ObjectType> = ItemChanges<Type> | ChangedIds | undefined;

export const isItemChanges = <Update extends { id?: unknown } | undefined>(
  update: Update,
): update is Extract<Update, { id: string }> => typeof update?.id === 'string';
