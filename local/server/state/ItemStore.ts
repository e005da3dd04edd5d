import { entityPath } from './entityPath.ts';
import type { Item } from './Item.ts';

/** All records of a space, by type and id, in the order in which they were made. */
export class ItemStore {
  /** By the type's name in capitals, as ancestry paths have it. */
  private readonly types = new Map<string, Map<string, Item>>();

  constructor(items: Iterable<Item>) {
    for (const item of items) this.put(item);
  }

  *[Symbol.iterator](): Generator<Item> {
    for (const type of this.types.values()) yield* type.values();
  }

  ofType(type: string): Item[] {
    return [...(this.types.get(type.toUpperCase())?.values() ?? [])];
  }

  get(type: string, id: string): Item | undefined {
    return this.types.get(type.toUpperCase())?.get(id);
  }

  put(item: Item): void {
    const type = item.type.toUpperCase();
    let ofType = this.types.get(type);
    if (!ofType) this.types.set(type, (ofType = new Map()));
    ofType.set(item.id, item);
  }

  remove({ type, id }: Pick<Item, 'type' | 'id'>): void {
    this.types.get(type.toUpperCase())?.delete(id);
  }

  /** Returns descendants at any depth, not only direct children. */
  childrenOf(parent: Item, type: string): Item[] {
    const path = entityPath(parent);
    return this.ofType(type).filter(({ ancestry }) => isWithin(ancestry, path));
  }

  /** The records named by an ancestry path, the topmost first. */
  ancestors(ancestry = '/'): Item[] {
    return ancestry.split('/').flatMap((segment) => {
      const [id, type] = segment.split(':');
      return (id && type && this.get(type, id)) || [];
    });
  }

  /** True if the path leads to an item from the root, so that what is stored below it will be found. */
  hasPath(ancestry: string): boolean {
    const parent = this.ancestors(ancestry).at(-1);
    return ancestry === '/' || Boolean(parent && entityPath(parent) === ancestry);
  }

  /** True if the item or any of its ancestors is archived. */
  isArchived(item: Item): boolean {
    return Boolean(this.withArchiveFields(item).archivedDate);
  }

  /** Only the item that a user has archived stores who did it and when. In answers, its descendants carry both too. */
  withArchiveFields(item: Item): Item {
    const nearest = [...this.ancestors(item.ancestry), item].findLast(({ archivedDate }) => archivedDate);
    return nearest ? { ...item, archivedDate: nearest.archivedDate, archiveInitiator: nearest.archiveInitiator } : item;
  }
}

/** "/a:PROJECT" holds "/a:PROJECT" and "/a:PROJECT/b:FOLDER", never "/a:PROJECTS". */
export function isWithin(path: string | undefined, parent: string): boolean {
  if (path === undefined) return false;
  return parent === '/' || path === parent || path.startsWith(`${parent}/`);
}
