/*
 * Checks that `countNear` follows a change of up to three items and gives up at four.
 */
import { expect, test } from 'vitest';
import { countNear } from './countNear';

test.each([
  [7, 7, 7],
  [0, 0, 0],
  [0, 1, 1],
  [1, 0, 0],
  [5, 8, 8],
  [8, 5, 5],
  [5, 9, undefined],
  [9, 5, undefined],
])('a list that had %i items and has %i is counted as %s', async (last, length, expected) => {
  expect(await countNear(last, async (offset) => offset < length)).toBe(expected);
});
