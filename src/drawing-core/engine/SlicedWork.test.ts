import { expect, test } from 'vitest';
import { SlicedWork } from './SlicedWork';

test('long work lets others in between, and newer work takes its place', async () => {
  const steps: string[] = [];
  // It ends only when a timer that it set itself has had its turn.
  function* work(name: string): Generator<void> {
    setTimeout(() => steps.push('timer'));
    while (!steps.length) yield;
    steps.push(name);
  }
  const sliced = new SlicedWork();
  sliced.start(work('dropped'));
  sliced.start(work('done'));
  await expect.poll(() => sliced.isWorking(), { interval: 5, timeout: 5000 }).toBe(false);
  expect(steps).toEqual(['timer', 'done']);
});
