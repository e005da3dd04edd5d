import { action, computed, makeObservable, observable, observableRef } from 'mobx';
import type { ViewItem } from './ViewItem';
import { ViewMode } from './ViewMode';

export interface SelectionOptions {
  mode?: ViewMode;
  multiple?: boolean;
  /** Items, or what a form has stored of them. */
  selectedItems?: readonly ViewItem[];
  /** Receives the whole selection. */
  onSelect?: (items: readonly ViewItem[]) => void;
}

/** Which of the displayed items are selected, and which one has the focus. */
export abstract class ItemSelection {
  selectedItems: readonly ViewItem[] = [];
  focusedId?: string;
  /** A click selects an item instead of opening it. */
  selectable = false;
  isCheckedSelectAll = false;
  /** Ranges are selected from here. */
  protected lastSelectedId?: string;

  constructor() {
    makeObservable<this, 'select' | 'forget' | 'beginSelection' | 'changeSelectedItems'>(this, {
      selectedItems: observableRef,
      focusedId: observable,
      selectable: observable,
      isCheckedSelectAll: observable,
      selectedIds: computed,
      hasSelection: computed,
      setSelectable: action,
      setFocusedId: action,
      onClickSelectAll: action,
      setSelectedInterval: action,
      changeSelectedItems: action,
      select: action,
      forget: action,
      beginSelection: action,
    });
  }

  /** The items that are displayed. */
  abstract get items(): readonly ViewItem[];

  protected abstract get options(): SelectionOptions | undefined;

  get selectedIds(): ReadonlySet<string> {
    return new Set(this.selectedItems.map(({ id }) => id));
  }

  get hasSelection(): boolean {
    return this.selectedIds.size > 0;
  }

  get mode(): ViewMode {
    return this.options?.mode ?? ViewMode.NOT_SELECTABLE;
  }

  get multiple(): boolean {
    return Boolean(this.options?.multiple);
  }

  setSelectable(isSelectable: boolean): void {
    this.selectable = isSelectable;
  }

  setFocusedId(id: string | undefined): void {
    this.focusedId = id;
  }

  /** Selects all loaded items, or none. */
  onClickSelectAll = (): void => {
    this.isCheckedSelectAll = !this.isCheckedSelectAll;
    this.selectedItems = this.isCheckedSelectAll ? this.items : [];
    if (!this.isCheckedSelectAll) this.endSelecting();
  };

  /** Adds the items from the one that was selected last to this one. That one may be gone, or hidden by a filter. */
  setSelectedInterval(id: string): void {
    const find = (wanted?: string) => this.items.findIndex((item) => item.id === wanted);
    const [start, end] = [find(this.lastSelectedId), find(id)];
    if (end < 0) return;
    const ends = [start < 0 ? end : start, end];
    const { selectedIds } = this;
    const range = this.items.slice(Math.min(...ends), Math.max(...ends) + 1);
    this.lastSelectedId = id;
    this.select([...this.selectedItems, ...range.filter((item) => !selectedIds.has(item.id))]);
  }

  protected changeSelectedItems(id: string): void {
    const item = this.items.find((each) => each.id === id);
    if (!item) return;
    const others = this.selectedItems.filter((each) => each.id !== id);
    const isAdded = others.length === this.selectedItems.length;
    if (isAdded) this.lastSelectedId = id;
    else this.isCheckedSelectAll = false;
    if (!this.multiple) this.select(isAdded ? [item] : []);
    else this.select(isAdded ? [...others, item] : others);
  }

  /** To the next item, or with -1 to the one before. */
  protected moveFocus(step: 1 | -1): void {
    const index = this.items.findIndex(({ id }) => id === this.focusedId);
    const next = index < 0 ? 0 : Math.min(Math.max(index + step, 0), this.items.length - 1);
    this.setFocusedId(this.items[next]?.id);
  }

  /** Nobody could take a deleted item out of the selection, since it has no row. */
  protected forget(ids: Readonly<Record<string, unknown>>): void {
    const left = this.selectedItems.filter(({ id }) => !(id in ids));
    if (left.length < this.selectedItems.length) this.select(left);
  }

  protected beginSelection(): void {
    this.selectedItems = this.options?.selectedItems ?? [];
    this.selectable = this.mode === ViewMode.SELECTABLE;
    this.isCheckedSelectAll = false;
    this.focusedId = this.lastSelectedId = undefined;
  }

  private select(items: readonly ViewItem[]): void {
    this.selectedItems = items;
    if (!items.length) this.endSelecting();
    this.options?.onSelect?.(items);
  }

  private endSelecting(): void {
    this.lastSelectedId = undefined;
    if (this.mode === ViewMode.SWITCHABLE) this.selectable = false;
  }
}
