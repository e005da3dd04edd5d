import { PathUtils } from '~/kernel/values/objects/PathUtils';

/** A task, a plan, a comment or an attachment. */
export interface Descendant {
  id: string;
  ancestry?: string;
  state?: unknown;
  contentType?: unknown;
  attachmentType?: unknown;
}

/**
 * The ids of one kind of descendants, by the id of their parent. A parent with an empty list has none; a parent without
 * a list was never looked at.
 */
export class SubExtraInfoCache {
  /** For each descendant, whether it lies below a nested parent of the same type. */
  private readonly lists = new Map<string, Map<string, boolean>>();

  constructor(
    private readonly parentType: string,
    private readonly accepts: (item: Descendant) => boolean = () => true,
  ) {}

  get(parentId: string, includeChild = false): string[] {
    const entries = [...(this.lists.get(parentId) ?? [])];
    return entries.filter(([, isNested]) => includeChild || !isNested).map(([id]) => id);
  }

  hasItem(parentId: string): boolean {
    return this.lists.has(parentId);
  }

  hasValue(parentId: string): boolean {
    return Boolean(this.lists.get(parentId)?.size);
  }

  /** Replaces the cached descendants of a parent with those that were read. */
  addItems(parentId: string, parentPath: string, items: readonly Descendant[]): void {
    const below = items.filter((item) => item.ancestry?.includes(parentPath) && this.accepts(item));
    this.lists.set(parentId, new Map(below.map((item) => [item.id, this.getParentId(item) !== parentId])));
  }

  /** Adds only to lists that exist: a list created from a single event would be taken for complete. */
  update(item: Descendant): void {
    if (!this.accepts(item)) return;
    const parentIds = PathUtils.parsePathByTypes(item.ancestry)[this.parentType] ?? [];
    for (const id of parentIds) {
      const list = this.lists.get(id);
      if (list && !list.has(item.id)) list.set(item.id, id !== parentIds.at(-1));
    }
  }

  delete(parentId: string): void {
    this.lists.delete(parentId);
  }

  deleteValue(id: string): void {
    for (const list of this.lists.values()) list.delete(id);
  }

  clear(): void {
    this.lists.clear();
  }

  private getParentId({ ancestry }: Descendant): string | undefined {
    return PathUtils.getLastIdByType(ancestry, this.parentType);
  }
}
