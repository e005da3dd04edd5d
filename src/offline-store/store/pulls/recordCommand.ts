import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../../storage/StoreItem';
import type { BaseChangesAccumulator } from './BaseChangesAccumulator';

type Operations = Partial<Record<EventType, (changes: BaseChangesAccumulator, item: StoreItem) => void>>;

const change = (changes: BaseChangesAccumulator, item: StoreItem) => changes.updateItem(item, item.id);

const DEFAULT_OPERATIONS: Operations = {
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
    // Moved to the root: a move entry needs a parent, so this is recorded as a change of the path.
    if (!parentId || !parentType) return change(changes, { ...fields, ancestry });
    change(changes, fields);
    changes.moveItems({ ids: [fields.id], parentId, parentType, parentPath: ancestry });
  },
};

/** Items of the `KEPT` kinds stay in their collections when archived, and get an `archivedDate`. */
const KEPT_OPERATIONS: Operations = {
  ...DEFAULT_OPERATIONS,
  ARCHIVE: (changes, item) => change(changes, { archivedDate: Date.now(), ...item }),
  RESTORE: (changes, item) => change(changes, { ...item, archivedDate: null }),
};
const KEPT = new Set<string | undefined>([ObjectType.USER, ObjectType.ORGANIZATION, ObjectType.CATEGORY]);

/** Records one command in the accumulator of its kind. */
export function recordCommand(changes: BaseChangesAccumulator, command: EventType, item: StoreItem): void {
  // The store has no ids for favourites; it identifies one by the path of the marked item.
  const keyed = item.type === ObjectType.FAVORITE ? { ...item, id: item.ancestry ?? '' } : item;
  (KEPT.has(item.type) ? KEPT_OPERATIONS : DEFAULT_OPERATIONS)[command]?.(changes, keyed);
}
