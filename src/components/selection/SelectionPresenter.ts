import { action, actionBound, autorun, computed, makeObservable, observable, observableRef } from 'mobx';
import { type SortOrders, SortUtils } from '~/kernel/text/SortUtils';
import { debounce } from '~/kernel/values/debounce';
import { copyFields } from './copyFields';
import { type SearchParams, SearchViewModel } from './SearchViewModel';
import { SelectionName } from './SelectionName';
import type { ViewRecord } from './ViewRecord';

export interface SelectionParams<Entity extends { id: string }, Item extends ViewRecord> {
  name?: SelectionName;
  defaultTitle?: string;
  withSearch?: boolean;
  searchInitParams?: SearchParams;
  sortOrders?: SortOrders;
  isMultiSelect?: boolean;
  searchFields?: readonly string[];
  onApply?: (this: SelectionPresenter<Entity, Item>, ids: string[]) => void;
  toViewDto?: (this: SelectionPresenter<Entity, Item>, entities: readonly Entity[]) => Item[];
}

/** Changes that follow each other within this time refresh the list once. */
const REFRESH_DELAY_MS = 100;
/** The pause in typing after which the list is searched. */
const SEARCH_DELAY_MS = 300;

/**
 * The items of a selection, and which of them are chosen. Records are replaced, never mutated, so ticking one of
 * thousands copies and re-renders only that row.
 *
 * While the selection is open, the list is refreshed whenever an observable changes that `updateList` has read before
 * its first `await`.
 */
export abstract class SelectionPresenter<Entity extends { id: string }, Item extends ViewRecord> {
  readonly name: SelectionName;
  readonly isMultiSelect: boolean;
  readonly searchViewModel: SearchViewModel | undefined;
  protected readonly searchFields: readonly string[];
  private records: readonly Item[] = [];
  private chosenIds: readonly string[] = [];
  private isBusy = false;
  private scrollSwitch = false;
  private stops: (() => void)[] | undefined;

  constructor(private readonly params: SelectionParams<Entity, Item> = {}) {
    this.name = params.name ?? SelectionName.EMPTY;
    this.isMultiSelect = params.isMultiSelect ?? false;
    this.searchFields = params.searchFields ?? ['name'];
    this.searchViewModel = params.withSearch ? new SearchViewModel(params.searchInitParams) : undefined;
    makeObservable<this, 'records' | 'chosenIds' | 'isBusy' | 'scrollSwitch' | 'setRecords'>(this, {
      records: observableRef,
      chosenIds: observableRef,
      isBusy: observable,
      scrollSwitch: observable,
      searchValue: computed,
      onSelectItem: actionBound,
      onApply: actionBound,
      onClose: actionBound,
      setRecords: action,
      addItems: action,
      addOrUpdateItem: action,
      deleteItems: action,
      setSelectedIds: action,
      setIsLoading: action,
      resetScroll: action,
      clear: action,
    });
  }

  get items(): readonly Item[] {
    return this.records;
  }

  /** In the order in which they were selected. */
  get selectedItemsIds(): readonly string[] {
    return this.chosenIds;
  }

  get isLoading(): boolean {
    return this.isBusy;
  }

  /** Flips whenever the list should scroll back to the top. */
  get resetScrollSwitch(): boolean {
    return this.scrollSwitch;
  }

  get isOpen(): boolean {
    return Boolean(this.stops);
  }

  get searchValue(): string {
    return this.searchViewModel?.searchValue.trim() ?? '';
  }

  abstract updateList(): unknown;

  abstract updateListBySearchValue(text: string): unknown;

  onOpen(): void {
    this.stops ??= this.startWatching();
  }

  onClose(): void {
    this.stops?.forEach((stop) => stop());
    this.stops = undefined;
    this.clear();
    this.setItems([]);
    this.setSelectedIds([]);
  }

  onApply(): void {
    this.params.onApply?.call(this, [...this.chosenIds]);
    this.onClose();
  }

  /** A single selection calls `onApply` at once, and leaves closing to that callback. */
  onSelectItem({ id }: Pick<Item, 'id'>): void {
    if (!this.isMultiSelect) return this.params.onApply?.call(this, [id]);
    const isSelected = !this.isItemSelected(id);
    this.setSelectedIds(isSelected ? [...this.chosenIds, id] : this.chosenIds.filter((other) => other !== id));
    this.setRecords(this.records.map((item) => (item.id === id ? { ...item, isSelected } : item)));
  }

  setItems(entities: readonly Entity[]): void {
    this.setRecords(this.toViewDto(entities));
  }

  addItems(entities: readonly Entity[]): void {
    this.setRecords([...this.records, ...this.toViewDto(entities)]);
  }

  addOrUpdateItem(entity?: Entity | null): void {
    const [item] = entity ? this.toViewDto([entity]) : [];
    if (!item) return;
    const place = this.records.findIndex(({ id }) => id === item.id);
    this.setRecords(place < 0 ? [...this.records, item] : this.records.with(place, item));
  }

  deleteItems(ids: readonly string[]): void {
    this.setRecords(this.records.filter(({ id }) => !ids.includes(id)));
  }

  getItemById(id: string): Item | undefined {
    const item = this.records.find((record) => record.id === id);
    return item && { ...item };
  }

  /** Does not update `isSelected` of the records, so call it before `setItems`. */
  setSelectedIds(ids: readonly string[]): void {
    this.chosenIds = [...ids];
  }

  isItemSelected(id: string): boolean {
    return this.chosenIds.includes(id);
  }

  setIsLoading(isLoading: boolean): void {
    this.isBusy = isLoading;
  }

  resetScroll(): void {
    this.scrollSwitch = !this.scrollSwitch;
  }

  clear(): void {
    if (this.searchViewModel?.searchValue) this.searchViewModel.onClearSearch();
    this.resetScroll();
  }

  getSortedItems(records: readonly Item[]): Item[] {
    return SortUtils.getSortedItems([...records], this.params.sortOrders);
  }

  getTitle(): string {
    return this.params.defaultTitle ?? '';
  }

  toViewDto(entities: readonly Entity[]): Item[] {
    if (this.params.toViewDto) return this.params.toViewDto.call(this, entities);
    return entities.map(
      (entity) => ({ ...copyFields(entity), isSelected: this.isItemSelected(entity.id) }) as ViewRecord as Item,
    );
  }

  /** For records that change without their entities. */
  protected setRecords(records: readonly Item[]): void {
    this.records = records;
  }

  /** Override to read the observables that should refresh the list, also during a search. */
  protected readInputs(): unknown {
    return undefined;
  }

  /** Starts the subscriptions that run while the selection is open. Returns the functions that stop them. */
  protected startWatching(): (() => void)[] {
    const search = debounce(() => this.searchValue && this.updateListBySearchValue(this.searchValue), SEARCH_DELAY_MS);
    const refresh = () => {
      this.readInputs();
      if (this.searchValue) return search();
      search.stop();
      this.updateList();
    };
    return [autorun(refresh, { delay: REFRESH_DELAY_MS }), () => search.stop()];
  }
}
