import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { SELECTION_STATUS } from '~/vocabulary/SELECTION_STATUS';
import type { Elements } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import type { ListItem } from './ItemStrategy';
import { ItemsListClass, type ItemsListOptions, type ItemsListScope, type RowListener } from './ItemsListClass';
import { keepTicks } from './keepTicks';

export interface SelectableRow extends ListItem {
  canSelect?: boolean;
  isSelected?: boolean;
}

export interface SelectableListScope<View> extends ItemsListScope<View> {
  isCheckboxesHidden: boolean;
}

type SelectListener<View> = (id: unknown, row: View) => unknown;

export interface SelectableListOptions<
  Data,
  View,
  Scope extends object = SelectableListScope<View>,
> extends ItemsListOptions<Data, View, Scope> {
  onSelect?: SelectListener<View>;
  onDeselect?: SelectListener<View>;
  onSetSelection?: () => unknown;
  onSelectionChanged?: () => unknown;
}

/** A list whose rows can be ticked. The ticks belong to the items, not to the rows, and outlive a reload. */
export class SelectableListClass<
  Data extends ListItem = SelectableRow,
  View extends SelectableRow = SelectableRow,
  Scope extends SelectableListScope<View> = SelectableListScope<View>,
> extends ItemsListClass<Data, View, Scope> {
  private readonly saved = new Map<string, boolean>();
  /** The id of the item that each row showed at the last draw. */
  private readonly shownIds = new WeakMap<View, string>();
  private readonly selection = new ListenersCollectionClass({
    click: true,
    select: true,
    deselect: true,
    setSelection: true,
    selectionChanged: true,
  });

  constructor({ scope }: { scope?: Partial<Scope> } = {}) {
    super();
    if (scope) this.setScope(scope);
  }

  override defineScope(): Scope {
    return { ...super.defineScope(), isCheckboxesHidden: true };
  }

  override init(options: SelectableListOptions<Data, View, Scope> = {}): void {
    // Listeners run in reverse order of adding. So the owner's `onItemLongTap` runs before the row is toggled, and its
    // `onUpdate` after the ticks are restored.
    super.onItemLongTap((row) => this.toggle(row));
    super.init(options);
    super.onItemClick((row, element) => {
      if (element.closest('.checkbox').length) {
        this.toggle(row);
        kvclick.allowNext();
      } else this.selection.callAll('click', [row, element]);
    });
    super.onUpdate(() => this.restoreTicks());
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (content?.length) keepTicks(content.find('.list').first(), (box) => Boolean(this.rowOf(box)?.isSelected));
  }

  override onItemClick(listener?: RowListener<View>): void {
    this.selection.add('click', listener);
  }

  onSelect(listener?: SelectListener<View>): void {
    this.selection.add('select', listener);
  }

  onDeselect(listener?: SelectListener<View>): void {
    this.selection.add('deselect', listener);
  }

  onSetSelection(listener?: () => unknown): void {
    this.selection.add('setSelection', listener);
  }

  onSelectionChanged(listener?: () => unknown): void {
    this.selection.add('selectionChanged', listener);
  }

  override setItems(items: Data[]): void {
    super.setItems(items);
    this.selection.callAll('setSelection');
    this.selection.callAll('selectionChanged');
  }

  walkInSelectableItems(visit: (row: View) => void): void {
    this.walkInSomeScopeItems(({ canSelect }) => canSelect === true, visit);
  }

  getSelectedItems(): View[] {
    return this.selectable().filter(({ isSelected }) => isSelected);
  }

  isEmptySelectableList(): boolean {
    return !this.selectable().length;
  }

  getSelectionStatus(): SELECTION_STATUS {
    const selected = this.getSelectedItems().length;
    if (!selected) return SELECTION_STATUS.NONE;
    return selected === this.selectable().length ? SELECTION_STATUS.ALL : SELECTION_STATUS.PARTIAL;
  }

  selectAll(): void {
    this.selectByRule(true);
  }

  selectNone(): void {
    this.selectByRule(false);
  }

  selectByRule(rule: boolean | ((row: View) => boolean)): void {
    let isChanged = false;
    this.walkInScopeItems((row) => {
      const isSelected = typeof rule === 'function' ? rule(row) : rule;
      if (Boolean(row.isSelected) === isSelected) return;
      this.tick(row, isSelected);
      isChanged = true;
    });
    if (isChanged) this.selection.callAll('selectionChanged');
  }

  hideCheckboxes(): void {
    this.scope.isCheckboxesHidden = true;
  }

  showCheckboxes(): void {
    this.scope.isCheckboxesHidden = false;
  }

  loadSelection(): void {
    if (!this.saved.size) return;
    this.walkInSelectableItems((row) => {
      row.isSelected = this.saved.get(String(row.id)) ?? false;
    });
  }

  cleanSaved(): void {
    this.saved.clear();
  }

  setVisibility(isVisible: boolean): void {
    this.scope.isHidden = !isVisible;
  }

  isVisible(): boolean {
    return !this.isHidden();
  }

  private selectable(): View[] {
    return this.scope.items.filter(({ canSelect }) => canSelect === true);
  }

  private toggle(row: View | undefined): void {
    if (!row?.canSelect) return;
    this.tick(row, !row.isSelected);
    this.selection.callAll(row.isSelected ? 'select' : 'deselect', [row.id, row]);
    this.selection.callAll('selectionChanged');
    this.selection.callAll('setSelection');
  }

  private tick(row: View, isSelected: boolean): void {
    row.isSelected = isSelected;
    this.saved.set(String(row.id), isSelected);
  }

  /** Rows are reused for other items. These must not inherit a tick, or the user might erase the wrong items. */
  private restoreTicks(): void {
    const data = this.getData();
    for (const [index, row] of this.scope.items.entries()) {
      const id = String(row.id);
      const former = this.shownIds.get(row);
      this.shownIds.set(row, id);
      if (former === undefined || former === id || !row.isSelected) continue;
      row.isSelected = this.saved.get(id) ?? Boolean((data[index] as SelectableRow).isSelected);
    }
    this.loadSelection();
  }
}
