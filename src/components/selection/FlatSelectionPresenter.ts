import { action, computed, makeObservable, observableRef } from 'mobx';
import { type SelectionParams, SelectionPresenter } from './SelectionPresenter';
import { SelectionUtils } from './SelectionUtils';
import type { ViewRecord } from './ViewRecord';

/** A selection that is given all its items at once, and searches them locally. */
export class FlatSelectionPresenter<
  Entity extends { id: string },
  Item extends ViewRecord = Entity & ViewRecord,
> extends SelectionPresenter<Entity, Item> {
  private shown: readonly Item[] = [];

  constructor(params?: SelectionParams<Entity, Item>) {
    super(params);
    makeObservable<this, 'shown' | 'show'>(this, { shown: observableRef, show: action, itemsToRender: computed });
  }

  /** Not cleared on close, so that the dialog keeps its rows while it fades out. */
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

  /** Updates the list without the usual delay, for changes that the user is waiting for. */
  protected showAtOnce(): void {
    if (this.searchValue) this.updateListBySearchValue(this.searchValue);
    else this.updateList();
  }

  private show(items: readonly Item[]): void {
    this.shown = items;
  }
}
