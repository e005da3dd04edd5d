import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { dom, type Elements } from '../dom/dom';
import { onTap } from '../dom/onTap';
import type { ListItem } from './ItemStrategy';
import { ItemsListClass, type ItemsListOptions, type ItemsListScope, type RowListener } from './ItemsListClass';
import { onEnter } from './search/onEnter';

export interface TableScope<Row> extends ItemsListScope<Row> {
  header: Record<string, unknown>;
}

export type HeaderListener = (header: Record<string, unknown>, element: Elements) => unknown;

export interface TableOptions<Data, Row> extends ItemsListOptions<Data, Row, TableScope<Row>> {
  onHeaderClick?: HeaderListener;
  onRowClick?: RowListener<Row>;
}

export class TableClass<Data extends ListItem = ListItem, Row extends ListItem = Data> extends ItemsListClass<
  Data,
  Row,
  TableScope<Row>
> {
  private readonly tableListeners = new ListenersCollectionClass({ headerClick: true, rowClick: true });

  override defineScope(): TableScope<Row> {
    return { ...super.defineScope(), header: {} };
  }

  override init(options: TableOptions<Data, Row> = {}): void {
    super.init(options);
    this.onItemClick((row, element) => this.tableListeners.callAll('rowClick', [row, element]));
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content?.length) return;
    const report = (element: Elements) => this.tableListeners.callAll('headerClick', [this.scope.header, element]);
    onTap(content, 'table-header', (_, { target }) => report(dom(target as HTMLElement)));
    onEnter(content, 'header-item', report);
  }

  onHeaderClick(listener?: HeaderListener): void {
    this.tableListeners.add('headerClick', listener);
  }

  onRowClick(listener?: RowListener<Row>): void {
    this.tableListeners.add('rowClick', listener);
  }

  setHeader(header: Record<string, unknown>): void {
    this.scope.header = header;
  }
}
