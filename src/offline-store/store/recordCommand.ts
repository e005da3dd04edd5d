import { PathUtils } from '~/kernel/values/PathUtils';
import type { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import type { BaseChangesAccumulator } from './BaseChangesAccumulator';

type Operations = Partial<Record<EventType, (changes: BaseChangesAccumulator, item: StoreItem) => void>>;

const change = (changes: BaseChangesAccumulator, item: StoreItem) => changes.updateItem(item, item.id);

const USUAL: Operations = {
  CREATE: (changes, item) => changes.addItem(item),
  UPDATE: change,
  CONVERSION_FINISH: change,
  AVATAR_UPDATE: change,
  ARCHIVE: (changes, { id }) => changes.deleteItems(id),
  DELETE(changes, { id }) {
    changes.deleteItems(id);
    changes.eraseItems(id);
  },
  RESTORE: (changes, { id }) => changes.restoreItems(id),
  MOVE(changes, { ancestry, from: _from, ...fields }) {
    const { id: parentId, type: parentType } = PathUtils.getLastPathChunk(ancestry);
    // Moved to the very top: there is no parent to name.
    if (!parentId || !parentType) return change(changes, { ...fields, ancestry });
    change(changes, fields);
    changes.moveItems({ ids: [fields.id], parentId, parentType, parentPath: ancestry });
  },
};

/** These stay in their collections when they are archived, with a date. */
const OF_KEPT: Operations = {
  ...USUAL,
  ARCHIVE: (changes, item) => change(changes, { archivedDate: Date.now(), ...item }),
  RESTORE: (changes, item) => change(changes, { ...item, archivedDate: null }),
};
const KEPT = new Set<string | undefined>([ObjectType.USER, ObjectType.ORGANIZATION, ObjectType.CATEGORY]);

/** Enters one command into the changes of its kind. */
export function recordCommand(changes: BaseChangesAccumulator, command: EventType, item: StoreItem): void {
  // The store knows no more of a favourite than what it marks, which its path names.
  const keyed = item.type === ObjectType.FAVORITE ? { ...item, id: item.ancestry ?? '' } : item;
  (KEPT.has(item.type) ? OF_KEPT : USUAL)[command]?.(changes, keyed);
}
