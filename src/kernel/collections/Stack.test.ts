import { expect, test } from 'vitest';
import { Stack } from './Stack';

test('shares its list and has no ends when empty', () => {
  const stack = new Stack<string>();
  expect(() => stack.first()).toThrow('Have no elements in collection');
  expect(stack.pop()).toBeUndefined();

  stack.toArray().push('a');
  stack.push('b');
  expect([stack.first(), stack.last(), stack.containsAll(['b', 'a']), stack.containsAll(['c'])]).toEqual([
    'a',
    'b',
    true,
    false,
  ]);
  expect([stack.pop(), stack.size()]).toEqual(['b', 1]);
});
