import { expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { loadScreen } from './loadScreen';

test.each([
  ['is drawn, and ends when released', 0, false, 1, ['draw', 'end']],
  ['is not drawn when released before it has arrived', 0, false, 0, []],
  ['is downloaded again after failures, with one notice', 2, false, 10_000, ['system.checkServConn', 'draw', 'end']],
  ['is not downloaded again once released', 1, false, 1000, ['system.checkServConn']],
  ['is given up if its owner handles the failure', 1, true, 10_000, ['failed', 'system.checkServConn']],
])('a screen %s', async (_, failures, isHandled, releaseAtMs, expected) => {
  const heard: string[] = [];
  vi.useFakeTimers();
  onTestFinished(notify.fill((_, key) => void heard.push(key)));
  onTestFinished(() => void vi.useRealTimers());
  const release = loadScreen(
    () => (failures-- > 0 ? Promise.reject('no connection') : Promise.resolve('draw')),
    (code) => {
      heard.push(code);
      return () => heard.push('end');
    },
    isHandled ? () => heard.push('failed') : undefined,
  );
  if (releaseAtMs) await vi.advanceTimersByTimeAsync(releaseAtMs);
  release();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(heard).toEqual(expected);
});

test('a screen that throws while it is drawn is not taken for a lost connection', async () => {
  const heard: string[] = [];
  vi.useFakeTimers();
  onTestFinished(notify.fill((_, key) => void heard.push(key)));
  onTestFinished(() => void vi.useRealTimers());
  loadScreen(
    async () => heard.push('load'),
    () => {
      throw new Error('a bug');
    },
  );
  await vi.advanceTimersByTimeAsync(10_000);
  expect(heard).toEqual(['load']);
});
