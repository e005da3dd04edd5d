import { expect, test } from 'vitest';
import { FlatTreeClass } from './FlatTreeClass';

const tree = new FlatTreeClass({
  tree: [
    { id: 'leaf', children: [] },
    { id: 'root', children: [5, 'lost'] },
    { id: '5', children: ['leaf'] },
    { id: 'other', children: [] },
  ],
});

test('finds parents and children, ids being texts or numbers', () => {
  expect([tree.getParentId('5'), tree.getParentId('leaf'), tree.getParentId('root')]).toEqual(['root', '5', undefined]);
  expect(tree.getChildren('root').map(({ id }) => id)).toEqual(['5']);
  expect(tree.getChildrenIds()).toEqual(['root', 'other']);
  expect(tree.getChildrenIds('unknown')).toBeUndefined();
});

test('walks each node before its children, from the roots when the id is unknown', () => {
  expect(tree.getAllChildrenIds('root')).toEqual(['5', 'leaf']);
  expect(tree.getAllChildrenIds('unknown')).toEqual(['root', '5', 'leaf', 'other']);
});
