import { SortOrder } from '~/vocabulary/SortOrder';

export interface SortOrders {
  fields: readonly string[];
  /** The order of each field: "desc", or anything else for ascending. */
  sort: readonly string[];
}

type Values = Readonly<Record<string, unknown>>;

export const SORT_ORDER_MAP: Readonly<Record<string, string>> = {
  [SortOrder.ASCENDING]: 'asc',
  [SortOrder.DESCENDING]: 'desc',
};

const isMissing = (value: unknown) => value === null || value === undefined || Number.isNaN(value);

/** Missing values count as the largest. */
function compare(a: unknown, b: unknown): number {
  if (isMissing(a) || isMissing(b)) return Number(isMissing(a)) - Number(isMissing(b));
  return (a as number) < (b as number) ? -1 : Number((a as number) > (b as number));
}

/** Sorts by several fields. */
export const SortUtils = {
  toSortOrders: (sorts: readonly { field: string; order: string }[]): SortOrders => ({
    fields: sorts.map(({ field }) => field),
    sort: sorts.map(({ order }) => SORT_ORDER_MAP[order] ?? ''),
  }),

  /** Returns a sorted copy, or `items` itself without `orders`. */
  getSortedItems<T extends object>(items: T[], orders?: SortOrders): T[] {
    if (!orders) return items;
    const keys = orders.fields.map((field, index) => ({ field, sign: orders.sort[index] === 'desc' ? -1 : 1 }));
    return items.toSorted((a, b) => {
      for (const { field, sign } of keys) {
        const order = compare((a as Values)[field], (b as Values)[field]);
        if (order) return order * sign;
      }
      return 0;
    });
  },
};
