import type { ListItem } from './ItemStrategy';
import { PagedViewListClass } from './PagedViewListClass';
import { sameId } from './sameId';

interface Group extends ListItem {
  items?: unknown;
}

/** A paged list of groups. It calls the strategy's `deleteItem` for each row that it drops. */
export class IncrementalListClass<
  Data extends ListItem = ListItem,
  View extends ListItem = Data,
> extends PagedViewListClass<Data, View> {
  /** Merges changed `items` into the groups that are shown. The groups' own fields are not updated. */
  protected override merge(changes: ReadonlyMap<string, Partial<Data>>): void {
    const view = this.getViewList();
    for (const [index, row] of view.entries()) {
      const group = this.getData()[index]!;
      const change = changes.get(String(group.id));
      if (!change) continue;
      mergeElements(group, change);
      this.strategy.updateItem?.call(this.context, row, group, this.fields);
    }
  }

  protected override onDropped(rows: readonly View[]): void {
    for (const row of rows) this.strategy.deleteItem?.call(this.context, row);
  }
}

function mergeElements(group: Group, change: Group): void {
  if (!Array.isArray(group.items) || !Array.isArray(change.items)) return;
  const changed = change.items as ListItem[];
  group.items = (group.items as ListItem[]).map((item) => changed.find(({ id }) => sameId(id, item.id)) ?? item);
}
