import { expect, test } from 'vitest';
import { SlicedWork } from './SlicedWork';

test('long work lets others in between, and newer work takes its place', async () => {
  const steps: string[] = [];
  // Ends only after its own timer has fired, which proves that it yields to other tasks.
  function* work(name: string): Generator<void> {
    setTimeout(() => steps.push('timer'));
    while (!steps.length) yield;
    steps.push(name);
  }
  const sliced = new SlicedWork();
  sliced.start(work('dropped'));
  sliced.start(work('done'));
  await expect.poll(() => sliced.isWorking(), { interval: 5 }).toBe(false);
  expect(steps).toEqual(['timer', 'done']);
});
