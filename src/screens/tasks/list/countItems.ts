import type { Page } from '~/components/lists/pagedList';

const PAGE_SIZE = 20;
/** Questions that are asked side by side. Each of them returns one item at most. */
const PROBES = [1, 2, 3, 4];

/**
 * Counts a list of which only pages can be read, without downloading it. `read` returns how many items a page has.
 * `last` is the number of a moment ago: if it still holds, two questions prove it.
 */
export async function countItems(read: (page: Page) => Promise<number>, last?: number): Promise<number> {
  /** The list has at least `low` and at most `high` items. */
  let low = 0;
  let high = Infinity;

  async function probe(offsets: readonly number[]): Promise<void> {
    const found = await Promise.all(offsets.map((offset) => read({ offset, limit: 1 })));
    const end = found.includes(0) ? found.indexOf(0) : offsets.length;
    if (end > 0) low = offsets[end - 1]! + 1;
    if (end < offsets.length) high = offsets[end]!;
  }

  if (last !== undefined) await probe(last ? [last - 1, last] : [0]);
  while (low < high) {
    // Most lists are short, or have changed by a few items.
    const offset = high === Infinity ? low : Math.max(low, high - PAGE_SIZE);
    const count = await read({ offset, limit: PAGE_SIZE });
    if (count < PAGE_SIZE && (count || offset === low)) return offset + count;
    if (count) low = offset + count;
    else high = offset;
    while (high - low > PAGE_SIZE) {
      const step = Math.ceil((high - low) / (PROBES.length + 1));
      await probe(PROBES.map((index) => (high === Infinity ? low * 4 ** index : low + step * index)));
    }
  }
  return low;
}
