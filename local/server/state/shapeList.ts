import type { Query } from './selectItems.ts';

const texts = new Intl.Collator('ru');
const numberedTexts = new Intl.Collator('ru', { numeric: true });

/**
 * Sorts and cuts a list as the query asks. The main server's sorts are "field:abc" (ascending) and "field:cba", the
 * platform's are `field` and `order`. Equal items keep their order; missing values come first; a limit of 0 or -1 means
 * all.
 */
export function shapeList<T extends object>(
  items: T[],
  { sort = [], field, order, offset, limit, withNumericOrdering }: Query,
): T[] {
  const sorts = field ? [`${field[0]}:${order?.[0] === 'DESCENDING' ? 'cba' : 'abc'}`] : sort;
  const orders = sorts.map((text) => text.split(':')).map(([by = 'id', way]) => ({ by, sign: way === 'cba' ? -1 : 1 }));
  const collator = withNumericOrdering?.[0] === 'true' ? numberedTexts : texts;
  const sorted = items.toSorted((a, b) => {
    for (const { by, sign } of orders) {
      const difference = compareValues(a[by as keyof T], b[by as keyof T], collator);
      if (difference) return sign * difference;
    }
    return 0;
  });
  const start = Number(offset?.[0] ?? 0);
  const count = Number(limit?.[0]);
  return sorted.slice(start, count > 0 ? start + count : undefined);
}

function compareValues(a: unknown, b: unknown, collator: Intl.Collator): number {
  if (a == null || b == null) return Number(a != null) - Number(b != null);
  return typeof a === 'string' && typeof b === 'string' ? collator.compare(a, b) : Number(a) - Number(b);
}
