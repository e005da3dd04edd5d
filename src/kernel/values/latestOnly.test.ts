import { expect, test } from 'vitest';
import { latestOnly } from './latestOnly';

test.each([
  ['the only run counts', ['a'], ['a'], 'a'],
  ['a late answer of an earlier run is dropped', ['a', 'b'], ['b', 'a'], 'b'],
  ['an early answer of an earlier run is dropped too', ['a', 'b'], ['a', 'b'], 'b'],
])('%s', (_, started, answered, shown) => {
  const runs = latestOnly();
  const isNewest = new Map(started.map((name) => [name, runs.next()]));
  expect(answered.filter((name) => isNewest.get(name)!())).toEqual([shown]);
});

test('nothing counts after a drop until the next run', () => {
  const runs = latestOnly();
  const isNewest = runs.next();
  runs.drop();
  expect([isNewest(), runs.next()()]).toEqual([false, true]);
});
