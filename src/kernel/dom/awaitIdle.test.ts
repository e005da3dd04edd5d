import { expect, onTestFinished, test, vi } from 'vitest';
import { awaitIdle } from './awaitIdle';

test('the app is idle a while after the last touch', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const onIdle = vi.fn();
  void awaitIdle().then(onIdle);
  await vi.advanceTimersByTimeAsync(15_000);
  document.body.dispatchEvent(new PointerEvent('pointerdown'));
  await vi.advanceTimersByTimeAsync(15_000);
  expect(onIdle).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(5000);
  expect(onIdle).toHaveBeenCalled();
});
