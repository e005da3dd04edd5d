import type { DatabaseReadQuery, DatabaseRow } from '~/kernel/bridge/PhoneBridge';

type Compare = (a: DatabaseRow, b: DatabaseRow) => number;

/** Beyond this, sorting all rows is faster than keeping the first ones sorted. */
const MAX_KEPT = 1000;

function compareValues(a: unknown, b: unknown): number {
  if (a === b) return 0;
  if ((a ?? null) === null) return (b ?? null) === null ? 0 : -1;
  if ((b ?? null) === null) return 1;
  return (a as string) < (b as string) ? -1 : 1;
}

function makeCompare(sort: NonNullable<DatabaseReadQuery['sort']>): Compare {
  const orders = sort.map((each) => ({ property: each.property, sign: each.sort === 'DESCENDING' ? -1 : 1 }));
  return (a, b) => {
    for (const { property, sign } of orders) {
      const order = compareValues(a[property], b[property]);
      if (order) return order * sign;
    }
    return 0;
  };
}

/** The first rows in order, without sorting the others. */
function takeFirst(rows: readonly DatabaseRow[], count: number, compare: Compare): DatabaseRow[] {
  const first: DatabaseRow[] = [];
  for (const row of rows) {
    if (first.length === count && compare(row, first[count - 1]!) >= 0) continue;
    let [from, to] = [0, first.length];
    while (from < to) {
      const middle = (from + to) >> 1;
      if (compare(row, first[middle]!) < 0) to = middle;
      else from = middle + 1;
    }
    first.splice(from, 0, row);
    if (first.length > count) first.pop();
  }
  return first;
}

/** Sorts rows and cuts a page out of them. Rows without a value come first. */
export function takePage(
  rows: readonly DatabaseRow[],
  { sort, pagination: { limit = Infinity, offset = 0 } = {} }: Pick<DatabaseReadQuery, 'sort' | 'pagination'>,
): DatabaseRow[] {
  const end = offset + limit;
  if (!sort?.length) return rows.slice(offset, end);
  const compare = makeCompare(sort);
  return (end > MAX_KEPT ? rows.toSorted(compare) : takeFirst(rows, end, compare)).slice(offset, end);
}
