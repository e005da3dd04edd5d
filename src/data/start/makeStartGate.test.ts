import { expect, test } from 'vitest';
import { makeStartGate } from './makeStartGate';

test('the first call starts, once the device is ready; a failed start is tried again and lets everybody in', async () => {
  const log: string[] = [];
  let ready = () => {};
  const device = new Promise<void>((resolve) => (ready = resolve));
  const outcomes = [Promise.reject(new Error('no connection')), Promise.resolve()];
  const awaitStart = makeStartGate(
    () => {
      log.push('start');
      return outcomes.shift()!;
    },
    () => device,
  );

  const early = [awaitStart().then(() => log.push('first')), awaitStart().then(() => log.push('second'))];
  await Promise.resolve();
  expect(log).toEqual([]);
  ready();
  await new Promise((resolve) => setTimeout(resolve));
  expect(log).toEqual(['start']);

  await awaitStart();
  await Promise.all(early);
  await awaitStart();
  expect(log).toEqual(['start', 'start', 'first', 'second']);
});
