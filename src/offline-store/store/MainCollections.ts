import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';

/** The live items of a kind. */
export interface KindItems extends Iterable<StoreItem> {
  get(id: string): StoreItem | undefined;
  childrenOf(parentId: string): readonly StoreItem[];
  inOrder(found: readonly StoreItem[]): StoreItem[];
  /** Sets an item's path after one of its ancestors has moved. */
  setAncestry(id: string, ancestry: string): void;
  remove(ids: readonly string[]): readonly StoreItem[];
}

/** A walk over these kinds visits every item, even if the visitor returns false. */
const UNSTOPPABLE_WALKS = new Set<string>([ObjectType.USER, ObjectType.ORGANIZATION]);

const logger = makeLogger('main-collections');

/** Finds the live items of the older collections by kind. Each collection registers itself in `install`. */
export class MainCollectionsClass {
  private readonly kinds = new Map<string, KindItems>();

  /** Projects, folders and plans share one list: a walk over one of these kinds visits all three. */
  register(kind: string, items: KindItems): void {
    this.kinds.set(kind, items);
  }

  has(kind: string): boolean {
    return this.kinds.has(kind);
  }

  getEntity(id: string | null | undefined, kind: string): StoreItem | undefined {
    if (!id) return undefined;
    const items = this.kinds.get(kind);
    if (!items) logger.warn(`trying to get item from unknown collection ${kind}`);
    return items?.get(id);
  }

  /** Stops when `visit` returns false. Returns true if it never returned false. */
  walkInEntities(kind: string, visit: (item: StoreItem) => unknown): boolean {
    const items = this.kinds.get(kind);
    if (!items) logger.warn(`trying walk in unknown collection ${kind}`);
    let isEnded = false;
    for (const item of items ?? []) {
      if (visit(item) === false) isEnded = true;
      if (isEnded && !UNSTOPPABLE_WALKS.has(kind)) break;
    }
    return !isEnded;
  }

  /** All descendants of these items with their collections, parents first. Uses the indexes, never a full scan. */
  private findDescendants(parentIds: readonly string[]): Map<StoreItem, KindItems> {
    const collections = new Set(this.kinds.values());
    const found = new Map<StoreItem, KindItems>();
    const addChildren = (id: string) => {
      for (const items of collections) for (const child of items.childrenOf(id)) found.set(child, items);
    };
    parentIds.forEach(addChildren);
    // A map's iterator also visits entries added during the loop, each once, so a cycle in damaged data ends.
    for (const { id } of found.keys()) addChildren(id);
    return found;
  }

  /** Collects the descendants of these items now, and returns a function that removes those still present. */
  prepareRemovalBelow(parentIds: readonly string[]): () => void {
    const ids = new Map([...this.kinds.values()].map((items) => [items, [] as string[]]));
    for (const [{ id }, items] of this.findDescendants(parentIds)) ids.get(items)!.push(id);
    return () => ids.forEach((ofItems, items) => items.remove(ofItems));
  }

  removeBelow(parentIds: readonly string[]): void {
    this.prepareRemovalBelow(parentIds)();
  }

  /** Rewrites the paths of an item's descendants after the item has moved. */
  movePathsBelow(parent: StoreItem): void {
    const paths = new Map([[parent.id, PathUtils.getEntityPath(parent)]]);
    for (const [item, items] of this.findDescendants([parent.id])) {
      const ancestry = paths.get(item.parentId ?? '');
      if (!ancestry) continue;
      paths.set(item.id, PathUtils.getEntityPath({ ...item, ancestry }));
      if (item.ancestry !== ancestry) items.setAncestry(item.id, ancestry);
    }
  }

  /** The direct children of one kind, found through an index. */
  getChildren(parentId: string, kind: string): readonly StoreItem[] {
    return this.kinds.get(kind)?.childrenOf(parentId) ?? [];
  }

  /** Sorts items into the order of their collection. */
  inOrder(kind: string, found: readonly StoreItem[]): StoreItem[] {
    return this.kinds.get(kind)?.inOrder(found) ?? [...found];
  }
}

export const MainCollections = new MainCollectionsClass();
