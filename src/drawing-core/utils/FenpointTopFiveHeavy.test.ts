import { expect, test } from 'vitest';
import type { BasePartClass } from '../parts/BasePartClass';
import { FenpointTopFiveHeavy } from './FenpointTopFiveHeavy';

test('the last five figures are listed that are larger than all before them', () => {
  const figures = [3, 1, 4, 4, 5, 2, 6, 7, 8, 1].map(
    (length) => ({ data: () => 'x'.repeat(length) }) as unknown as BasePartClass,
  );
  expect(FenpointTopFiveHeavy(figures).map(({ index }) => index)).toEqual([2, 4, 6, 7, 8]);
});
