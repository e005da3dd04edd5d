import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { Elements } from '../dom/dom';
import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import { type FilterChip, FilterChipsBlockClass } from './FilterChipsBlockClass';
import type { FilterDefinition, FilterNode, FilterState } from './FilterDefinition';
import { FilterStateTreeClass } from './FilterStateTreeClass';
import { FilterTreeConst } from './FilterTreeConst';
import { toFilterChips } from './toFilterChips';

export interface FiltersPanelParams {
  availableFilters?: readonly FilterDefinition[];
  onChange?: () => unknown;
  onRemove?: (key: string, value: unknown) => unknown;
}

const { STATE, TYPE } = FilterTreeConst;

const byKey = <Value>(nodes: readonly FilterNode[], read: (node: FilterNode) => Value): Record<string, Value> =>
  Object.fromEntries(nodes.map((node) => [node.key, read(node)]));

const storedValueOf = ({ valueProcessor, value }: FilterNode): unknown =>
  valueProcessor ? valueProcessor.toExternalValue(value) : value;

/** The filters of a list: shown as chips, changed in a popup. What they mean is up to the screen. */
export class FiltersPanelClass {
  private readonly chips = new FilterChipsBlockClass();
  private readonly tree = new FilterStateTreeClass();
  private readonly listeners = new ListenersCollectionClass({ change: true, remove: true });
  private readonly refreshes = latestOnly();

  init({ availableFilters, onChange, onRemove }: FiltersPanelParams = {}): void {
    this.setAvailableFilters(availableFilters);
    this.chips.onFilterRemove((key) => this.removeFilter(key));
    this.chips.onAddFilterClick(() => this.showFiltersPopup());
    this.onChange(onChange);
    this.onRemove(onRemove);
  }

  prepareContent(content: Elements): void {
    this.chips.prepareContent(content.find('.filters-list'));
    // The page is redrawn when the language changes, and the chips must be translated again.
    void this.refreshChips();
  }

  /** Replaces the definitions and switches all filters off. */
  setAvailableFilters(definitions?: readonly FilterDefinition[]): void {
    this.tree.setFilters(definitions);
    this.chips.clear();
  }

  /** Applies stored filters without notifying the listeners. */
  updateFilters(stored: Readonly<Record<string, FilterState>>): void {
    this.tree.setStatesAndValues(stored);
    void this.refreshChips();
  }

  /** Does not notify the listeners. */
  clear(): void {
    this.tree.clear();
    void this.refreshChips();
  }

  removeFilter(key: string): void {
    const node = this.tree.getItem(key);
    if (!node) return;
    this.tree.setState(key, STATE.DISABLED);
    this.chips.remove(key);
    this.listeners.callAll('remove', [key, node.value]);
    this.listeners.callAll('change');
  }

  showFiltersPopup(): void {
    PageInstanceStorage.getPageById('filters')?.show({
      data: this.tree,
      cb: (result) => {
        if (!result) return;
        this.tree.copyState(result);
        void this.refreshChips();
        this.listeners.callAll('change');
      },
    });
  }

  hideContent(): void {
    this.chips.hide();
  }

  showContent(): void {
    this.chips.show();
  }

  onChange(listener?: () => unknown): void {
    this.listeners.add('change', listener);
  }

  onRemove(listener?: (key: string, value: unknown) => unknown): void {
    this.listeners.add('remove', listener);
  }

  getEnabledFilters(): Record<string, unknown> {
    return byKey(this.enabled(), storedValueOf);
  }

  getEnabledFiltersToRender(): FilterChip[] {
    return this.enabled().map(({ key, title = '', value, valueProcessor }) => ({
      key,
      filterTypeTitle: title,
      filterTitle: valueProcessor?.toViewValue(value) ?? '',
    }));
  }

  getAllFilters(): Record<string, FilterState> {
    return byKey(this.filters(), (node) => ({ state: node.state, value: storedValueOf(node) }));
  }

  getAllStates(): Record<string, number> {
    return byKey(this.filters(), ({ state }) => state);
  }

  getAllValues(): Record<string, unknown> {
    return byKey(this.filters(), storedValueOf);
  }

  private filters(): FilterNode[] {
    return this.tree.getItems().filter(({ type }) => type === TYPE.FILTER);
  }

  private enabled(): FilterNode[] {
    return this.filters().filter(({ state }) => state === STATE.ENABLED);
  }

  private async refreshChips(): Promise<void> {
    const isNewest = this.refreshes.next();
    const chips = await toFilterChips(byKey(this.enabled(), (node) => node));
    // A filter may have been removed while its value was being looked up.
    if (isNewest()) this.chips.set(chips.filter(({ key }) => this.tree.getItem(key)?.state === STATE.ENABLED));
  }
}
