import { action, computed, makeObservable, observableRef } from 'mobx';
import { type SelectionParams, SelectionPresenter } from './SelectionPresenter';
import { SelectionUtils } from './SelectionUtils';
import type { ViewRecord } from './ViewRecord';

/** A selection that is handed all its items, and searches them itself. */
export class FlatSelectionPresenter<
  Entity extends { id: string },
  Item extends ViewRecord = Entity & ViewRecord,
> extends SelectionPresenter<Entity, Item> {
  private shown: readonly Item[] = [];

  constructor(params?: SelectionParams<Entity, Item>) {
    super(params);
    makeObservable<this, 'shown' | 'show'>(this, { shown: observableRef, show: action, itemsToRender: computed });
  }

  /** Stays after closing, so that a dialog fades with its rows. */
  get itemsToRender(): readonly Item[] {
    return this.getSortedItems(this.shown);
  }

  updateList(): void {
    this.show(this.items);
  }

  updateListBySearchValue(text: string): void {
    this.show(this.getItemsBySearchValue(text));
  }

  getItemsBySearchValue(text: string, records = this.items): Item[] {
    return SelectionUtils.getItemsBySearchValue(text, records, this.searchFields);
  }

  override onSelectItem(item: Pick<Item, 'id'>): void {
    super.onSelectItem(item);
    if (this.isMultiSelect) this.showAtOnce();
  }

  protected override readInputs(): unknown {
    return this.items;
  }

  /** For what the user waits to see. */
  protected showAtOnce(): void {
    if (this.searchValue) this.updateListBySearchValue(this.searchValue);
    else this.updateList();
  }

  private show(items: readonly Item[]): void {
    this.shown = items;
  }
}
