import { expect, test } from 'vitest';
import { mergeConfig } from './mergeConfig';

test.each([
  ['members join', { a: { x: 1 } }, { a: { y: 2 }, b: 3 }, { a: { x: 1, y: 2 }, b: 3 }],
  ['a null leaves what is there', { a: { x: 1 } }, { a: null, b: null }, { a: { x: 1 }, b: null }],
  ['a shorter list replaces the first elements', { a: [1, 2] }, { a: [3] }, { a: [3, 2] }],
  ['kinds may change', { a: 'text', b: { x: 1 } }, { a: { x: 1 }, b: false }, { a: { x: 1 }, b: false }],
])('%s', (_, target, source, merged) => {
  mergeConfig(target, source);
  expect(target).toEqual(merged);
});

test('a fetched text cannot reach prototypes', () => {
  const target = { a: {} };
  mergeConfig(
    target,
    JSON.parse(`{"__proto__": {"bad": 1}, "a": {"__proto__": {"bad": 1}}, "constructor": {"prototype": {"bad": 1}}}`),
  );
  expect([target, target.a, {}].map((each) => 'bad' in each)).toEqual([false, false, false]);
});
