import { PathUtils } from '~/kernel/values/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { BaseChangesAccumulator } from './BaseChangesAccumulator';
import { MainCollections } from './MainCollections';
import type { ItemChanges } from './PullData';

/** Items come before what lies below them; all other kinds follow in any order. */
const FIRST = [ObjectType.ORGANIZATION, ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN, ObjectType.SHEET];

/** The changes of the batch that is being read, by kind. */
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

  /** A change of something below a removed item would bring it back. Called while the items can still be found. */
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
