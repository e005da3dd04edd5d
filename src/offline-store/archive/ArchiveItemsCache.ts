import { ParentRelations } from '~/kernel/values/ParentRelations';
import { PersistedItems } from '../storage/PersistedItems';
import type { StoreItem } from '../storage/StoreItem';
import type { ArchiveRequest } from '../store/DataProcessor';

/** The archived items of one kind that have been seen. They are never stored on the device. */
export class ArchiveItemsCache {
  readonly items = new PersistedItems<StoreItem>({ parentOf: (item) => ParentRelations.getParentInfo(item).id });

  constructor(private readonly createNewItem: (record: StoreItem) => StoreItem) {}

  /** Of a parent only its direct children, whatever was asked of the server. */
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

  /** An item that comes again replaces the former one. Every kind tells when and by whom it was archived. */
  addItems(records: readonly StoreItem[]): void {
    for (const record of records) {
      const { archivedDate, archiveInitiator } = record;
      this.items.remove([record.id]);
      this.items.put({ ...this.createNewItem(record), ...(archivedDate && { archivedDate, archiveInitiator }) });
    }
  }

  removeItems(ids: readonly string[]): void {
    this.items.remove(ids);
  }

  clear(): void {
    this.items.clear();
  }
}
