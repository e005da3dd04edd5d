import { expect, test } from 'vitest';
import { SortOrder } from '~/vocabulary/SortOrder';
import { Sorting } from './Sorting';
import { SortUtils } from './SortUtils';

const items = [
  { id: 1, group: 'a', rank: 2 },
  { id: 2, group: 'b', rank: null },
  { id: 3, group: 'b', rank: 1 },
  { id: 4, group: 'a', rank: 2 },
  { id: 5, rank: 1 },
];

test.each([
  ['first down, then up', [SortOrder.DESCENDING, SortOrder.ASCENDING], [5, 3, 2, 1, 4]],
  ['first up, then down', [SortOrder.ASCENDING, SortOrder.DESCENDING], [1, 4, 2, 3, 5]],
  ['unknown orders up', ['?', '?'], [1, 4, 3, 2, 5]],
])('%s', (_, [group, rank], ids) => {
  const orders = SortUtils.toSortOrders([
    { field: 'group', order: group! },
    { field: 'rank', order: rank! },
  ]);
  expect(SortUtils.getSortedItems(items, orders).map(({ id }) => id)).toEqual(ids);
  expect(items[0]!.id).toBe(1);
});

test('the plain sort begins with the largest', () => {
  const list = ['b', 'a', 'c'].map((name) => ({ name }));
  expect(Sorting(list).map(({ name }) => name)).toEqual(['c', 'b', 'a']);
  expect(Sorting(list, 'name', true).map(({ name }) => name)).toEqual(['a', 'b', 'c']);
});
