import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../../storage/StoreItem';
import { BaseChangesAccumulator } from './BaseChangesAccumulator';
import { MainCollections } from '../MainCollections';
import type { ItemChanges } from './PullData';

/** Parents are applied before their children; the remaining kinds follow in any order. */
const FIRST = [ObjectType.ORGANIZATION, ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN, ObjectType.SHEET];

/** The accumulators of the current batch, by kind. */
export class EntitiesInChangesClass {
  private readonly kinds = new Map<string, BaseChangesAccumulator>();

  constructor(
    private readonly find: (id: string, kind: string) => StoreItem | undefined = (id, kind) =>
      MainCollections.has(kind) ? MainCollections.getEntity(id, kind) : undefined,
  ) {
    for (const kind of FIRST) this.ofKind(kind);
  }

  ofKind(kind: string): BaseChangesAccumulator {
    let changes = this.kinds.get(kind);
    if (!changes) this.kinds.set(kind, (changes = new BaseChangesAccumulator()));
    return changes;
  }

  [Symbol.iterator](): IterableIterator<[kind: string, changes: BaseChangesAccumulator]> {
    return this.kinds.entries();
  }

  /**
   * Drops the pending changes of these items and their descendants: applying them would bring the items back.
   * Must be called before the items leave the store, as their paths are looked up there.
   */
  dropBelow(ids: Readonly<Record<string, true>>): void {
    const isLost = (id: string, kind: string, { ancestry = this.find(id, kind)?.ancestry }: ItemChanges) =>
      id in ids || PathUtils.parsePath(ancestry).some(([ancestor]) => ancestor! in ids);
    for (const [kind, changes] of this.kinds) {
      changes.walkInUpdates((change, id) => {
        if (isLost(id, kind, change)) changes.removeUpdate(id);
      });
    }
  }
}

export const EntitiesInChanges = new EntitiesInChangesClass();
