import type { Sort } from './specification/Sort';

export interface Pagination {
  /** All items when absent. */
  limit?: number;
  offset?: number;
}

/** What a read asks for besides its specification. */
export interface ReadOptions {
  pagination?: Pagination;
  /** Several are applied in order. */
  sort?: Sort | readonly Sort[];
  /** For servers only. */
  includeArchived?: boolean;
  /** Sorts "Floor 2" before "Floor 10". For servers only. */
  withNumericOrdering?: boolean;
  /** On a phone that has a copy, a search below a path reads it without asking the server. */
  fromCopy?: true;
}
