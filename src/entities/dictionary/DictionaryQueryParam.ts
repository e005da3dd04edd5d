import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { Sort } from '~/data/core/specification/Sort';
import { SortOrder } from '~/vocabulary/SortOrder';

/** The comparisons of the content store's filters. */
export const DictionaryFilterOperators = {
  EQ: '_eq',
  GTE: '_gte',
  LTE: '_lte',
  GT: '_gt',
  LT: '_lt',
  CONTAINS: '_contains',
  NULL: '_null',
  IN: '_in',
  STARTS_WITH: '_starts_with',
  ENDS_WITH: '_ends_with',
} as const;

type FilterOperator = (typeof DictionaryFilterOperators)[keyof typeof DictionaryFilterOperators];

/** Builds the parameters that the content store understands. */
export const DictionaryQueryParam = {
  toFilterQueryParam: (field: string, value: QueryParams[string], operator: FilterOperator): QueryParams => ({
    [`filter[${field}][${operator}]`]: value,
  }),

  getSortQuery: ({ field, order }: Sort): string => (order === SortOrder.DESCENDING ? `-${field}` : field),

  getUnlimited: () => ({ limit: -1 }),
};
