import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { NaturalSort } from '~/kernel/text/NaturalSort';
import type { Elements } from '../dom/dom';
import type { ListItem } from './ItemStrategy';
import { TableClass, type TableOptions } from './TableClass';

/** '' leaves the items unsorted. */
export type TableOrder = 'asc' | 'desc' | '';

export interface TableSort {
  field: string;
  order: TableOrder;
}

type SortListener = (sort: TableSort) => unknown;

const ORDER_CLASSES = 'sort-asc sort-desc sort-';

/** A table that is sorted by a tap on a heading. */
export class SortableTableClass<Data extends ListItem = ListItem, Row extends ListItem = Data> extends TableClass<
  Data,
  Row
> {
  private sort: TableSort = { field: '', order: '' };
  private readonly sortListeners = new ListenersCollectionClass({ sortChange: true });

  override init(options: TableOptions<Data, Row> & { onSortChanged?: SortListener } = {}): void {
    super.init(options);
    this.onHeaderClick((_, element) => {
      const field = element.closest('.header-item').attr('data-field') ?? '';
      const isReversed = field === this.sort.field && this.sort.order === 'asc';
      this.setSort(field, isReversed ? 'desc' : 'asc');
    });
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    this.markHeading();
  }

  setSort(field: string, order: TableOrder = ''): void {
    if (!field) return;
    this.sort = { field, order };
    this.setItems(this.getData());
    this.sortListeners.callAll('sortChange', [this.sort]);
  }

  getSort(): TableSort {
    return this.sort;
  }

  onSortChanged(listener?: SortListener): void {
    this.sortListeners.add('sortChange', listener);
  }

  override setItems(items: Data[]): void {
    const { field, order } = this.sort;
    if (order) NaturalSort(items, field as keyof Data & string);
    if (order === 'desc') items.reverse();
    super.setItems(items);
    this.markHeading();
  }

  private markHeading(): void {
    const { field, order } = this.sort;
    const headings = this.content?.find('.table-header').children().removeClass(ORDER_CLASSES);
    if (field) headings?.filter((_, heading) => heading.classList.contains(field)).addClass(`sort-${order}`);
  }
}
