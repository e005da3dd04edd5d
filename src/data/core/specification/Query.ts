import type { CRUDRepository } from '../CRUDRepository';
import { PaginationUtils } from './PaginationUtils';
import type { ReadOptions } from '../ReadOptions';
import { SelectionImpl } from './SelectionImpl';
import type { Specification } from './Specification';
import { SpecificationUtils } from './SpecificationUtils';
import type { TypedIdentifiable } from '../entity/TypedIdentifiable';

const IDS_PER_REQUEST = 100;

/** The read operations of one type of entity. */
export class Query<E extends TypedIdentifiable = TypedIdentifiable> {
  constructor(protected readonly repository: CRUDRepository<E>) {}

  getAll(options?: ReadOptions): Promise<E[]> {
    return this.repository.getAll(options);
  }

  getById(id: string | null | undefined): Promise<E | undefined> {
    return this.repository.getById(id);
  }

  /** Past the cache. */
  readAgain(id: string): Promise<E | undefined> {
    return this.repository.readAgain(id);
  }

  /** Long lists are read in pieces, one after another: the ids travel in the address. */
  getByIds(ids: readonly string[] | null | undefined, options?: ReadOptions, chunk = IDS_PER_REQUEST): Promise<E[]> {
    const read = (piece: readonly string[]) => this.repository.getByIds(piece, options);
    return PaginationUtils.requestWithPagination([...(ids ?? [])], read, chunk);
  }

  getByParentPath(path: string | null | undefined, options?: ReadOptions): Promise<E[]> {
    return this.repository.getByParentPath(path, options);
  }

  getWhere(specification: Specification, options?: ReadOptions): Promise<E[]> {
    return this.repository.getWhere(specification, options);
  }

  findWhere(specification: Specification, options?: ReadOptions): Promise<E[]> {
    return this.repository.findWhere(specification, options);
  }

  /**
   * Asks the search of the platform server. An item matches when it fulfils every condition; no condition means all
   * items.
   */
  search(specification: Specification, options?: ReadOptions): Promise<E[]> {
    return this.repository.search(specification, options);
  }

  count(specification: Specification): Promise<number> {
    return this.repository.count(specification);
  }

  /** The direct children of the entity with that path, page by page. */
  getSelectionByAncestry(path: string): SelectionImpl<E> {
    return new SelectionImpl(this, this.getAncestrySpecification(path));
  }

  getAncestrySpecification(path: string): Specification {
    return SpecificationUtils.findByAncestry(path);
  }
}
