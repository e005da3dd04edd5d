import { makeLogger } from '~/kernel/base/makeLogger';
import { clearObject } from '~/kernel/values/clearObject';
import type { ItemChanges, MoveEntry, PullData } from './PullData';

export type MoveRequest = Partial<MoveEntry> & { ids: readonly string[] };
type Ids = string | readonly string[];

const logger = makeLogger('base-changes-accumulator');

const emptyRecord = (): PullData => ({
  indexes: [],
  update: {},
  remove: {},
  restore: {},
  erase: {},
  moveIndexes: [],
  move: {},
});

/** Joins the commands of one kind in a batch: what came later wins. */
export class BaseChangesAccumulator {
  private readonly data = emptyRecord();
  /** The ids in the two lists of the record: a search in them would make a large batch quadratic. */
  private readonly listed = new Set<string>();
  private readonly listedMoves = new Set<string>();

  /** The record itself: whoever applies it empties it. */
  getData(): PullData {
    return this.data;
  }

  addItem(item: ItemChanges | undefined, id = item?.id): void {
    if (!item || !id) return logger.warn('something wrong with create/update cmd for entry');
    Object.assign(this.pushToIndexes(id), item);
    delete this.data.remove[id];
  }

  addItems(items: readonly ItemChanges[] = []): void {
    for (const item of items) this.addItem(item);
  }

  /** A change that comes after the removal does not bring the item back. */
  updateItem(item: ItemChanges | undefined, id?: string): void {
    if (!id || !this.data.remove[id]) this.addItem(item, id);
  }

  deleteItems(ids: Ids): void {
    const { remove, update, restore, move } = this.data;
    for (const id of [ids].flat()) {
      remove[id] = true;
      for (const pending of [update, restore, move]) delete pending[id];
    }
  }

  eraseItems(ids: Ids): void {
    for (const id of [ids].flat()) this.data.erase[id] = true;
  }

  restoreItems(ids: Ids): void {
    for (const id of [ids].flat()) {
      this.data.restore[id] = true;
      delete this.data.remove[id];
    }
  }

  moveItems({ ids, parentId, parentType, ...from }: MoveRequest): void {
    if (!parentId || !parentType) return;
    const { move, moveIndexes, remove } = this.data;
    for (const id of ids) {
      if (!id || remove[id]) continue;
      if (!this.listedMoves.has(id)) moveIndexes.push(id);
      this.listedMoves.add(id);
      move[id] = { parentId, parentType, ...from };
    }
  }

  getUpdate(id: string): ItemChanges | undefined {
    return this.data.update[id];
  }

  removeUpdate(id: string): void {
    delete this.data.update[id];
  }

  /** The visitor ends the walk with false. */
  walkInUpdates(visit: (changes: ItemChanges, id: string) => unknown): void {
    const { indexes, update } = this.data;
    for (const id of indexes) {
      const changes = update[id];
      if (changes && visit(changes, id) === false) return;
    }
  }

  isEmpty(): boolean {
    const { indexes: _ids, moveIndexes: _movedIds, ...maps } = this.data;
    return Object.values(maps).every((map) => !Object.keys(map).length);
  }

  clear(): void {
    const { indexes, moveIndexes, ...maps } = this.data;
    indexes.length = moveIndexes.length = 0;
    this.listed.clear();
    this.listedMoves.clear();
    for (const map of Object.values(maps)) clearObject(map);
  }

  private pushToIndexes(id: string): ItemChanges {
    const { indexes, update } = this.data;
    // An id may still stand here from changes that a removal has dropped.
    if (!this.listed.has(id)) indexes.push(id);
    this.listed.add(id);
    return (update[id] ??= {});
  }
}
