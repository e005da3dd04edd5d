import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PersistedItems } from '../storage/PersistedItems';
import type { StoreItem } from '../storage/StoreItem';
import type { ArchiveRequest } from '../store/pulls/DataProcessor';

/** The cached archived items of one kind. They are never stored on the device. */
export class ArchiveItemsCache {
  readonly items = new PersistedItems<StoreItem>({ parentOf: (item) => ParentRelations.getParentInfo(item).id });

  constructor(private readonly createNewItem: (record: StoreItem) => StoreItem) {}

  /** For a parent, returns only the direct children, even if the request has `allDescendants`. */
  getItems({ id, type, parentId, parentType }: ArchiveRequest): StoreItem[] {
    if (id) return [this.getById(id) ?? []].flat();
    if (parentId && parentType) return this.getByParent(parentId, parentType);
    return type ? this.getAll() : [];
  }

  getById(id: string): StoreItem | undefined {
    return this.items.get(id);
  }

  getByParent(parentId: string, parentType: string): StoreItem[] {
    return this.items.childrenOf(parentId).filter((item) => ParentRelations.getParentInfo(item).type === parentType);
  }

  getAll(): StoreItem[] {
    return [...this.items];
  }

  /** Replaces items with the same id. Keeps `archivedDate` and `archiveInitiator`, which some models would drop. */
  addItems(records: readonly StoreItem[]): void {
    for (const record of records) {
      const { archivedDate, archiveInitiator } = record;
      this.items.remove([record.id]);
      this.items.put({ ...this.createNewItem(record), ...(archivedDate && { archivedDate, archiveInitiator }) });
    }
  }

  /** The records may hold only the fields that have changed. Those of items that are not cached are ignored. */
  updateItems(records: readonly StoreItem[]): void {
    this.addItems(
      records.filter(({ id }) => this.items.has(id)).map((record) => ({ ...this.getById(record.id), ...record })),
    );
  }

  removeItems(ids: readonly string[]): void {
    this.items.remove(ids);
  }

  clear(): void {
    this.items.clear();
  }
}
