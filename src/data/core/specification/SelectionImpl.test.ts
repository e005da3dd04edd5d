import { expect, test, vi } from 'vitest';
import { PaginationUtils } from './PaginationUtils';
import type { Pagination, ReadOptions } from '../ReadOptions';
import { SelectionImpl } from './SelectionImpl';
import { Sort } from './Sort';
import { SpecificationUtils } from './SpecificationUtils';

/** A query over numbers that notes which pages were asked for. */
function makeQuery(total: number) {
  const asked: Pagination[] = [];
  const all = Array.from({ length: total }, (_, index) => index);
  return {
    asked,
    count: () => Promise.resolve(total),
    getWhere(_: unknown, { pagination: { limit = total, offset = 0 } = {} }: ReadOptions = {}) {
      asked.push({ limit, offset });
      return Promise.resolve(all.slice(offset, offset + limit));
    },
  };
}

test.each([
  ['a short last page', 120, {}, [50, 50, 20]],
  ['an empty last page', 100, {}, [50, 50, 0]],
  ['a limit of 0 means the usual page', 10, { pagination: { limit: 0 } }, [10]],
  ['own limit and start', 10, { pagination: { limit: 4, offset: 3 } }, [4, 3]],
])('reads to the end: %s', async (_, total, options, sizes) => {
  const selection = new SelectionImpl(makeQuery(total), SpecificationUtils.findAll(), options);
  const read = [(await selection.getItems()).length];
  while (selection.hasNext()) read.push((await selection.getNext()).length);
  expect(read).toEqual(sizes);
});

test('a page that could not be read is not skipped', async () => {
  const query = makeQuery(120);
  const selection = new SelectionImpl(query, SpecificationUtils.findAll());
  await selection.getItems();
  vi.spyOn(query, 'getWhere').mockRejectedValueOnce({ code: 1000 });
  await expect(selection.getNext()).rejects.toEqual({ code: 1000 });
  expect((await selection.getNext())[0]).toBe(50);
});

test('without a limit one page holds everything, in a clone too', async () => {
  const selection = new SelectionImpl(makeQuery(70), SpecificationUtils.findAll()).limit().sort(Sort.asc('name'));
  for (const each of [selection, selection.clone()]) {
    expect(await each.getItems()).toHaveLength(70);
    expect(each.hasNext()).toBe(false);
    expect(each.getSort()).toEqual({ field: 'name', order: 'ASCENDING' });
  }
});

test('many ids are asked for in pieces, one after another', async () => {
  const ids = Array.from({ length: 250 }, (_, index) => `${index}`);
  const sizes: number[] = [];
  let running = 0;
  const answer = await PaginationUtils.requestWithPagination([...ids], async (piece) => {
    expect(++running).toBe(1);
    sizes.push(piece.length);
    await Promise.resolve();
    running--;
    return piece;
  });
  expect(sizes).toEqual([100, 100, 50]);
  expect(answer).toEqual(ids);
});
