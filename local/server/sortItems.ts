import type { Item } from './Item.ts';

const texts = new Intl.Collator('ru');
const numberedTexts = new Intl.Collator('ru', { numeric: true });

/** Sorts by "field:abc" (ascending) and "field:cba"; equal items keep their order, missing values come first. */
export function sortItems(items: Item[], sorts: string[], withNumbers = false): Item[] {
  const collator = withNumbers ? numberedTexts : texts;
  const orders = sorts
    .map((sort) => sort.split(':'))
    .map(([field = 'id', order]) => ({ field, descends: order === 'cba' }));
  return items.toSorted((a, b) => {
    for (const { field, descends } of orders) {
      const difference = compareValues(a[field], b[field], collator);
      if (difference) return descends ? -difference : difference;
    }
    return 0;
  });
}

function compareValues(a: unknown, b: unknown, collator: Intl.Collator): number {
  if (a == null || b == null) return Number(a != null) - Number(b != null);
  return typeof a === 'string' && typeof b === 'string' ? collator.compare(a, b) : Number(a) - Number(b);
}
