import { makeLogger } from '~/kernel/base/makeLogger';
import { clearObject } from '~/kernel/values/objects/clearObject';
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

/** Merges a batch of commands of one kind into a change record. A later command wins over an earlier one. */
export class BaseChangesAccumulator {
  private readonly data = emptyRecord();
  /** Mirror `indexes` and `moveIndexes`: searching those arrays would make a large batch quadratic. */
  private readonly listed = new Set<string>();
  private readonly listedMoves = new Set<string>();

  /** Returns the record itself, not a copy: its consumer deletes the entries that it applies. */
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

  /** Stops when `visit` returns false. */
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
    // A removal drops an id's entry in `update` but leaves the id in `indexes`.
    if (!this.listed.has(id)) indexes.push(id);
    this.listed.add(id);
    return (update[id] ??= {});
  }
}
