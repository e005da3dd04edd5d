import { expect, test } from 'vitest';
import { Portion } from './Portion';

test.each([
  ['a list', 45, 0, 'first 0-19 20-39 40-44 last'],
  ['an empty list', 0, 0, 'first 0--1 last'],
  ['a list that grows meanwhile', 25, 10, 'first 0-19 20-34 last'],
])('walks %s', async (_, items, growth, expected) => {
  const steps: string[] = [];
  const portion = new Portion({ maxPortions: 20 })
    .onGetLen(() => items + (steps.length > 1 ? growth : 0))
    .pushFirst(() => steps.push('first'))
    .pushProcess((from, to) => steps.push(`${from}-${to}`))
    .pushLast(() => steps.push('last'));
  portion.start(7).start();
  await expect.poll(() => portion.isWorking, { interval: 5 }).toBe(false);
  expect(steps.join(' ')).toBe(expected);
});
