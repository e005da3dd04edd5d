import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/PathUtils';
import type { StoreItem } from '../storage/StoreItem';

/** The live items of a kind. */
export interface KindItems extends Iterable<StoreItem> {
  get(id: string): StoreItem | undefined;
  childrenOf(parentId: string): readonly StoreItem[];
  /** The path of its parents has changed. */
  setAncestry(id: string, ancestry: string): void;
  remove(ids: readonly string[]): readonly StoreItem[];
}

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

  /** The visitor ends the walk with false. Answers whether it came to its end. */
  walkInEntities(kind: string, visit: (item: StoreItem) => unknown): boolean {
    const items = this.kinds.get(kind);
    if (!items) logger.warn(`trying walk in unknown collection ${kind}`);
    for (const item of items ?? []) if (visit(item) === false) return false;
    return true;
  }

  /** What lies below an item at any depth, parents first; costs no more than there is. */
  *below(parentId: string): Generator<[StoreItem, KindItems]> {
    for (const items of new Set(this.kinds.values())) {
      for (const child of items.childrenOf(parentId)) {
        yield [child, items];
        yield* this.below(child.id);
      }
    }
  }

  /** Has everything below an item leave its collection. */
  removeBelow(parentId: string): void {
    const ids = new Map<KindItems, string[]>();
    for (const [{ id }, items] of this.below(parentId)) {
      const ofItems = ids.get(items);
      if (ofItems) ofItems.push(id);
      else ids.set(items, [id]);
    }
    for (const [items, removed] of ids) items.remove(removed);
  }

  /** Has the paths of everything below an item follow its own. */
  movePathsBelow(parent: StoreItem): void {
    const paths = new Map([[parent.id, PathUtils.getEntityPath(parent)]]);
    for (const [item, items] of [...this.below(parent.id)]) {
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
}

export const MainCollections = new MainCollectionsClass();
