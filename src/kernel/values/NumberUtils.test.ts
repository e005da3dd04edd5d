import { expect, test } from 'vitest';
import { NumberUtils } from './NumberUtils';

test.each([
  [0, false],
  ['', false],
  [null, false],
  ['abc', false],
  [Infinity, false],
  [0.5, true],
  ['55.76', true],
  ['-3 m', true],
])('%j is numeric: %s', (value, isNumeric) => {
  expect(NumberUtils.isNumeric(value)).toBe(isNumeric);
});
