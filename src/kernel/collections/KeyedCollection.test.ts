import { expect, test } from 'vitest';
import { ItemsList } from './ItemsList';
import { KeyedCollection } from './KeyedCollection';

test('a new version of an item takes the place of the old one', () => {
  const collection = new KeyedCollection<{ id: number; name: string }>();
  collection.setList([
    { id: 2, name: 'b' },
    { id: 1, name: 'a' },
  ]);
  collection.addItems([
    { id: 3, name: 'c' },
    { id: 2, name: 'B' },
  ]);
  expect(collection.getByPredicate(() => true).map(({ name }) => name)).toEqual(['B', 'a', 'c']);
  expect(collection.deleteByPredicate(({ id }) => id > 1).getByPredicate(() => true)).toHaveLength(1);
  expect(collection.deleteByPredicate().get(1)).toBeDefined();
});

test('the older list skips gaps and removes by flags', () => {
  const list = new ItemsList<{ id: string }>();
  list.addItems([{ id: 'a' }, null, { id: 'b' }, { id: 'constructor' }]);
  list.removeItems({ a: true, b: false });
  expect(list.getAll()).toEqual([{ id: 'b' }, { id: 'constructor' }]);
});
