import { expect, test } from 'vitest';
import { MatrixMap } from './MatrixMap';

test('a dimension falls back to the common one and keeps its first values', () => {
  const map = MatrixMap<string>();
  map.add('a', 'common');
  expect([map.get('a', 'x'), map.add('a', 'own', 'x'), map.add('a', 'late', 'x')]).toEqual(['common', 'own', false]);
  expect([map.get('a', 'x'), map.get('a'), map.isExist('b', 'x')]).toEqual(['own', 'common', false]);
});
