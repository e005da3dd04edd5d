import type { IdMap } from '~/vocabulary/payloads';
import type { StoreItem } from '../storage/StoreItem';

/** What has changed of an item; always with its id. */
export type ItemChanges = Partial<StoreItem>;

export interface MoveEntry {
  parentId: string;
  parentType: string;
  oldParentId?: string;
  oldParentType?: string;
  /** The new ancestry, down to the new parent. */
  parentPath?: string;
}

/** The changes of one kind in one batch of commands. Whoever applies them takes them out. */
export interface PullData {
  /** The order of `update`. An id may stand here whose changes are gone. */
  indexes: string[];
  update: Record<string, ItemChanges>;
  /** Archived or deleted. */
  remove: IdMap;
  restore: IdMap;
  /** Gone for good. */
  erase: IdMap;
  moveIndexes: string[];
  move: Record<string, MoveEntry>;
}
