import { expect, test } from 'vitest';
import { FunctionUtils } from './FunctionUtils';

test('composes from the last function to the first', () => {
  const twice = (value: number) => value * 2;
  const next = (value: number) => value + 1;
  expect(FunctionUtils.compose<number, number>(twice, next)(3)).toBe(8);
});
