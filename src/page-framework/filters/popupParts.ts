import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { onTap } from '../dom/onTap';
import type { FilterType } from './FilterDefinition';

export interface FilterRow {
  id: string;
  key: string;
  type: FilterType;
  state: number;
  title: string;
  icon: string;
  viewValue: string;
  valueState: 'deleted' | '';
  canGoInside: boolean;
  uiTestId: string;
}

export type PaneType = '' | 'group' | 'filtersList' | 'valueGetter';

type KeyListener = (key: string) => void;

/** The line above the rows. */
export class MessagePane extends BasePaneClass<{ text: string }> {
  override defineScope() {
    return { text: '' };
  }

  setText(key: string): void {
    this.scope.text = key;
  }
}

/** The rows of one level. */
export class FilterRowsPane extends BasePaneClass<{ items: FilterRow[] }> {
  private callbacks: { onOpen?: KeyListener; onCheck?: KeyListener } = {};

  override defineScope() {
    return { items: [] };
  }

  override init(options: PaneOptions<{ items: FilterRow[] }> & FilterRowsPane['callbacks'] = {}): void {
    super.init(options);
    this.callbacks = options;
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    const list = content.find('.select-filters-list');
    const keyOf = (cell: Elements) => cell.closest('.list-item').attr('data-key')!;
    onTap(list, 'open-pane-by-type', (cell) => this.callbacks.onOpen?.(keyOf(cell)));
    onTap(list, 'change-filter-state', (cell) => this.callbacks.onCheck?.(keyOf(cell)));
  }

  /** Rows that stay keep their elements, and with them the focus. */
  setItems(rows: readonly FilterRow[]): void {
    const shown = new Map(this.scope.items.map((row) => [row.key, row]));
    this.scope.items = rows.map((row) => Object.assign(shown.get(row.key) ?? {}, row));
  }
}

/** Shows either the rows or the pane of a value. */
export class PanesController extends BasePaneClass<{ paneType: PaneType }> {
  private changed?: () => void;

  override defineScope() {
    return { paneType: '' as PaneType };
  }

  override init(options: PaneOptions<{ paneType: PaneType }> & { onChange?: () => void } = {}): void {
    super.init(options);
    this.changed = options.onChange;
  }

  openPane(type: PaneType): void {
    this.scope.paneType = type;
    this.content?.scrollTop(0);
    this.changed?.();
  }
}

/** Hosts the value pane of a filter. The pane is only detached, never removed, so it keeps its handlers. */
export class ValueGetterHolder extends BasePaneClass {
  setElement(element?: Elements): void {
    this.content?.children().detach();
    if (element) this.content?.append(element);
  }
}
