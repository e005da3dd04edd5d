import { expect, test } from 'vitest';
import { SlicedWork } from './SlicedWork';

test('long work lets others in between, and newer work takes its place', async () => {
  const steps: string[] = [];
  function* work(name: string, until: number): Generator<void> {
    const endsAt = performance.now() + until;
    while (performance.now() < endsAt) yield;
    steps.push(name);
  }
  const sliced = new SlicedWork();
  sliced.start(work('dropped', 0));
  sliced.start(work('done', 40));
  setTimeout(() => steps.push('timer'), 5);
  await expect.poll(() => sliced.isWorking(), { interval: 5 }).toBe(false);
  expect(steps).toEqual(['timer', 'done']);
});
