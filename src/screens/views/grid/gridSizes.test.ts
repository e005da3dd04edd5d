import { expect, test } from 'vitest';
import { getColumnCount, getImageCount } from './gridSizes';

test('the columns and the pictures of a card follow the width', () => {
  const columns = [0, 599, 600, 999, 1000, 1399, 1400].map(getColumnCount);
  expect(columns).toEqual([1, 1, 2, 2, 3, 3, 4]);
  const images = [399, 400, 499.5, 500, 600, 699, 700, 800, 999, 1000].map(getImageCount);
  expect(images).toEqual([3, 4, 4, 5, 3, 3, 6, 7, 8, 3]);
});
