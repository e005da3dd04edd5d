import type { IdMap } from '~/vocabulary/payloads';
import type { StoreItem } from '../../storage/StoreItem';

/** The changed fields of an item, and always its id. */
export type ItemChanges = Partial<StoreItem>;

export interface MoveEntry {
  parentId: string;
  parentType: string;
  oldParentId?: string;
  oldParentType?: string;
  /** The new ancestry, down to the new parent. */
  parentPath?: string;
}

/** The changes of one kind in one batch of commands. Its consumer deletes the entries that it applies. */
export interface PullData {
  /** The order of `update`. May hold ids whose entry was dropped. */
  indexes: string[];
  update: Record<string, ItemChanges>;
  /** Archived or deleted. */
  remove: IdMap;
  restore: IdMap;
  /** Deleted permanently. */
  erase: IdMap;
  moveIndexes: string[];
  move: Record<string, MoveEntry>;
}
