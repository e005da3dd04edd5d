import { expect, test } from 'vitest';
import { ArrayUtils } from './ArrayUtils';
import { IdentifiableUtils } from './IdentifiableUtils';

test('walks end at false, and a reversed walk may remove what it visits', () => {
  const seen: number[] = [];
  ArrayUtils.forEach([1, 2, 3], (item) => seen.push(item) < 2);
  ArrayUtils.forSome(
    [4, 5, 6, 8],
    (item) => item % 2 === 0,
    (item) => seen.push(item) < 4,
  );
  expect(seen).toEqual([1, 2, 4, 6]);

  const list = [1, 2, 3, 4];
  ArrayUtils.forEachReversed(list, (item, index) => {
    if (item > 2) list.splice(index, 1);
  });
  expect(list).toEqual([1, 2]);
});

test('finds a value or what passes a test', () => {
  const list = ['a', 'b'];
  expect([ArrayUtils.contains(list, 'b'), ArrayUtils.contains(list, (item) => item > 'b')]).toEqual([true, false]);
});

test('removing an item that is not there leaves the list as it is', () => {
  const list = [{ id: 'a' }, { id: 'b' }];
  ArrayUtils.removeItem(list, { id: 'a' });
  ArrayUtils.removeItemById(list, 'c');
  expect(list).toHaveLength(2);
  ArrayUtils.removeItemById(list, 'a');
  expect(list).toEqual([{ id: 'b' }]);
});

test('id helpers keep the order of the list and skip its gaps', () => {
  const items = [{ id: 2, v: 'old' }, undefined, { id: 1, v: '' }, { id: 2, v: 'new' }, null];
  expect(IdentifiableUtils.getIds(items)).toEqual([2, 1, 2]);
  expect([...IdentifiableUtils.asMap(items)]).toEqual([
    [2, { id: 2, v: 'new' }],
    [1, { id: 1, v: '' }],
  ]);
  expect(IdentifiableUtils.getByIds(items, [1, 3])).toEqual([{ id: 1, v: '' }]);
  expect([IdentifiableUtils.getById(items, 1), IdentifiableUtils.getById(items, 3)]).toEqual([items[2], undefined]);
  expect([IdentifiableUtils.getIndexById(items, 1), IdentifiableUtils.getIndexById(items, 3)]).toEqual([2, -1]);
});
