import { ProjectsCollection } from '../project-tree/ProjectsCollection';
import type { StoreItem } from '../storage/StoreItem';
import { AbstractCollection, type CollectionOptions } from './AbstractCollection';

/** A collection of items that belong to a plan and are removed with it. */
export class PlanPartsCollection<Item extends StoreItem = StoreItem> extends AbstractCollection<Item> {
  private readonly byPlan;

  constructor(options: CollectionOptions<Item>, planOf: (item: Item) => string | null | undefined) {
    super(options);
    this.byPlan = this.items.addIndex(planOf);
  }

  override cleanRemoved(): void {
    this.removeItems(this.findLost().map(({ id }) => id));
  }

  protected findLost(): Item[] {
    return this.byPlan.keys().flatMap((id) => (ProjectsCollection.isExist(id) ? [] : this.byPlan.get(id)));
  }
}
