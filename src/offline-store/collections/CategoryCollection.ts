import { Broadcast } from '~/kernel/base/Broadcast';
import { CategoriesEvents } from '~/vocabulary/events/entities/CategoriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OfflineCategoryRecord, type OlderCategory } from '../records/OfflineCategoryRecord';
import type { PullData } from '../store/pulls/PullData';
import { AbstractCollection } from './AbstractCollection';

/** The categories of tasks. They are archived, never removed: old tasks still name them. */
export class CategoryCollectionClass extends AbstractCollection<OlderCategory> {
  constructor(bus = Broadcast) {
    super(
      {
        name: 'categories',
        kind: ObjectType.CATEGORY,
        load: 'categories',
        priority: 12,
        createStructure: OfflineCategoryRecord.createNewItem,
        onUpdated: CategoriesEvents.onUpdated,
      },
      bus,
    );
  }

  override processData(record: PullData): void {
    if (!record.indexes.length && !Object.keys({ ...record.remove, ...record.move }).length) return;
    this.items.processUpdates(record);
    this.items.processMoves(record);
    this.archiveBelowFolders();
    this.trigUpdated();
  }

  /** Starts with the category itself. Stops when `visit` returns false. */
  walkToRoot(id: string, visit: (category: OlderCategory) => unknown): void {
    this.items.walkToRoot(id, visit);
  }

  /** The categories that a task can be given: neither folders nor archived ones. */
  getAllCategories(): OlderCategory[] {
    return [...this.items].filter(({ folder, archivedDate }) => !folder && !archivedDate);
  }

  hasCategories(): boolean {
    return this.getAllCategories().length > 0;
  }

  isArchived(id: string): boolean {
    const category = this.getItemById(id);
    return !category || Boolean(category.archivedDate);
  }

  private archiveBelowFolders(): void {
    const archived = new Set([...this.items].filter(({ folder, archivedDate }) => folder && archivedDate));
    // A set's iterator also visits items added during the loop.
    for (const { id } of archived) for (const child of this.getByParentId(id)) archived.add(child);
    const unmarked = [...archived].filter(({ archivedDate }) => !archivedDate);
    this.pushNewItems(unmarked.map(({ id }) => ({ id, archivedDate: Date.now() })));
  }
}

export const CategoryCollection = new CategoryCollectionClass();
