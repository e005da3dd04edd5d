import { PaginationUtils } from './PaginationUtils';
import type { Pagination, ReadOptions } from '../ReadOptions';
import type { Specification } from './Specification';

const USUAL_PAGE_SIZE = 50;

/** What a selection needs of a query. */
export interface SelectionSource<T> {
  getWhere(specification: Specification, options?: ReadOptions): Promise<T[]>;
  count(specification: Specification): Promise<number>;
}

/** Reads what satisfies a specification page by page: `getItems`, then `getNext` while `hasNext`. */
export class SelectionImpl<T> {
  isAllItems = false;
  private readonly options: ReadOptions & { pagination: Pagination };

  constructor(
    private readonly query: SelectionSource<T>,
    private readonly specification: Specification,
    { pagination, sort }: ReadOptions = {},
  ) {
    this.options = {
      pagination: PaginationUtils.create(pagination?.limit || USUAL_PAGE_SIZE, pagination?.offset || 0),
      sort,
    };
  }

  async getItems(): Promise<T[]> {
    const { limit } = this.options.pagination;
    const items = await this.query.getWhere(this.specification, this.options);
    // More than a page means that the server sent everything.
    this.isAllItems = items.length !== limit;
    return items;
  }

  /** After a failure the next call asks for the same page. */
  async getNext(): Promise<T[]> {
    const { pagination } = this.options;
    const step = pagination.limit ?? 0;
    PaginationUtils.makeStep(pagination, step);
    try {
      return await this.getItems();
    } catch (failure) {
      PaginationUtils.makeStep(pagination, -step);
      throw failure;
    }
  }

  hasNext(): boolean {
    return !this.isAllItems;
  }

  /** Without a number, one page holds everything. */
  limit(limit?: number): this {
    this.options.pagination.limit = limit;
    return this;
  }

  offset(offset: number): this {
    this.options.pagination.offset = offset;
    return this;
  }

  sort(sort: ReadOptions['sort']): this {
    this.options.sort = sort;
    return this;
  }

  withNumericOrdering(isOn: boolean): this {
    this.options.withNumericOrdering = isOn;
    return this;
  }

  count(): Promise<number> {
    return this.query.count(this.specification);
  }

  getSpecification(): Specification {
    return this.specification;
  }

  getSort(): ReadOptions['sort'] {
    return this.options.sort;
  }

  getPagination(): Pagination {
    return this.options.pagination;
  }

  clone(): SelectionImpl<T> {
    return new SelectionImpl(this.query, this.specification, this.options).limit(this.options.pagination.limit);
  }
}
