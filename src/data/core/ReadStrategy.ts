import type { PlainItem } from './entity/PlainItem';
import type { ReadOptions } from './ReadOptions';
import type { Specification } from './specification/Specification';

/** Where a repository reads from: the server, or the phone's database. */
export interface ReadStrategy {
  getAll(options?: ReadOptions): Promise<PlainItem[]>;
  getById(id: string): Promise<PlainItem | undefined>;
  getByIds(ids: readonly string[], options?: ReadOptions): Promise<PlainItem[]>;
  /** Everything below, at any depth. */
  getByParentPath(path: string, options?: ReadOptions): Promise<PlainItem[]>;
  getWhere(specification: Specification, options?: ReadOptions): Promise<PlainItem[]>;
  /** Asks the server's search. */
  findWhere(specification: Specification, options?: ReadOptions): Promise<PlainItem[]>;
  /** Like `findWhere`, below a path at any depth. */
  findWhereWithParentPath(path: string, specification: Specification, options?: ReadOptions): Promise<PlainItem[]>;
  /** Asks the search that the platform server has for each of its types. */
  search(specification: Specification, options?: ReadOptions): Promise<PlainItem[]>;
  /** The values that a filter of that name can take for the items; where a type has filters, its server knows them. */
  getItemsForFilter(name: string, specification: Specification, options?: ReadOptions): Promise<PlainItem[]>;
  count(specification: Specification): Promise<number>;
}
