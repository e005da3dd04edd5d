import { expect, test } from 'vitest';
import { StructureConverter } from './StructureConverter';

const map = { k: true };

test.each([
  ['k', { k: true }],
  [['k1', 'k2'], { k1: true, k2: true }],
  [undefined, {}],
  [map, map],
])('the keys %j become %j', (keys, flags) => {
  expect(StructureConverter.toItemToBooleanMap(keys)).toEqual(flags);
});
