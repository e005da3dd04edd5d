import { expect, test, vi } from 'vitest';
import { MapWithDefaultConstructor } from './MapWithDefaultConstructor';

test('makes what is added without a value and keeps the first of a name', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const map = new MapWithDefaultConstructor({ newElementClass: Set });
  map.add('a');
  const first = map.get('a');
  map.add('a', new Set([1]));
  expect(first).toEqual(new Set());
  expect(map.get('a')).toBe(first);
  expect(error).toHaveBeenCalledWith(expect.any(String), 'addType# trying to add defined type');
  error.mockRestore();
});
