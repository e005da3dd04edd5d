import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';

/** The live items of a kind. */
export interface KindItems extends Iterable<StoreItem> {
  get(id: string): StoreItem | undefined;
  childrenOf(parentId: string): readonly StoreItem[];
  inOrder(found: readonly StoreItem[]): StoreItem[];
  /** The path of its parents has changed. */
  setAncestry(id: string, ancestry: string): void;
  remove(ids: readonly string[]): readonly StoreItem[];
}

/** Their walks cannot be ended. */
const WALKED_WHOLE = new Set<string>([ObjectType.USER, ObjectType.ORGANIZATION]);

const logger = makeLogger('main-collections');

/** Finds the live items of the older collections by kind. The collections enter themselves. */
export class MainCollectionsClass {
  private readonly kinds = new Map<string, KindItems>();

  /** Projects, folders and plans are one list: a walk over one of them meets the others. */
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

  /** The visitor ends the walk with false. Answers whether it never did. */
  walkInEntities(kind: string, visit: (item: StoreItem) => unknown): boolean {
    const items = this.kinds.get(kind);
    if (!items) logger.warn(`trying walk in unknown collection ${kind}`);
    let isEnded = false;
    for (const item of items ?? []) {
      if (visit(item) === false) isEnded = true;
      if (isEnded && !WALKED_WHOLE.has(kind)) break;
    }
    return !isEnded;
  }

  /** What lies below these items at any depth, parents first; costs no more than there is. */
  private below(parentIds: readonly string[]): Map<StoreItem, KindItems> {
    const collections = new Set(this.kinds.values());
    const found = new Map<StoreItem, KindItems>();
    const addChildren = (id: string) => {
      for (const items of collections) for (const child of items.childrenOf(id)) found.set(child, items);
    };
    parentIds.forEach(addChildren);
    // A map visits what is added during the walk, and nothing twice: a damaged tree may lead in a circle.
    for (const { id } of found.keys()) addChildren(id);
    return found;
  }

  /** Notes all that lies below these items now. The answer removes what is left of it when it is called. */
  prepareRemovalBelow(parentIds: readonly string[]): () => void {
    const ids = new Map([...this.kinds.values()].map((items) => [items, [] as string[]]));
    for (const [{ id }, items] of this.below(parentIds)) ids.get(items)!.push(id);
    return () => ids.forEach((ofItems, items) => items.remove(ofItems));
  }

  removeBelow(parentIds: readonly string[]): void {
    this.prepareRemovalBelow(parentIds)();
  }

  /** Has the paths of everything below an item follow its own. */
  movePathsBelow(parent: StoreItem): void {
    const paths = new Map([[parent.id, PathUtils.getEntityPath(parent)]]);
    for (const [item, items] of this.below([parent.id])) {
      const ancestry = paths.get(item.parentId ?? '');
      if (!ancestry) continue;
      paths.set(item.id, PathUtils.getEntityPath({ ...item, ancestry }));
      if (item.ancestry !== ancestry) items.setAncestry(item.id, ancestry);
    }
  }

  /** The items of a kind directly below another item; costs no more than there are. */
  getChildren(parentId: string, kind: string): readonly StoreItem[] {
    return this.kinds.get(kind)?.childrenOf(parentId) ?? [];
  }

  /** Puts items of a kind into the order of its walk. */
  inOrder(kind: string, found: readonly StoreItem[]): StoreItem[] {
    return this.kinds.get(kind)?.inOrder(found) ?? [...found];
  }
}

export const MainCollections = new MainCollectionsClass();
