import { expect, test } from 'vitest';
import { findNotches } from './findNotches';

test.each([
  ['a fast wheel', [100, 100, 100, 100, 100, 100], 6],
  ['a swipe, however fast it becomes', [2, 20, 90, 90, 20, 2], 2],
  ['a swipe to the side', [0, 0, 0], 0],
])('%s', (_, turns, count) => {
  const isNotch = findNotches();
  expect(turns.filter((deltaY, place) => isNotch({ deltaY, timeStamp: 20 * place }))).toHaveLength(count);
});
