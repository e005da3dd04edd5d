import { expect, test } from 'vitest';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { fakeWorld } from './fakeWorld.testing';
import type { StreamQueueItem } from './StreamQueueItem';
import { StreamWatcherClass } from './StreamWatcher';

function watch(...ids: string[]) {
  const fake = fakeWorld();
  const queue = ids.map((id) => ({ id }) as StreamQueueItem);
  const watcher = new StreamWatcherClass({ getQueue: () => queue }, fake.world);
  watcher.install();
  const calls: unknown[] = [];
  return {
    ...fake,
    queue,
    watcher,
    calls,
    result: (isDone: boolean, id: string) =>
      fake.bus.trig(isDone ? StreamEvents.onCmdPublishDone : StreamEvents.onCmdPublishFail, { id } as StreamQueueItem),
  };
}

test('the newer queue may go when the older stream is through, and after each of its results', () => {
  const { watcher, go, calls, queue, result } = watch('a');
  watcher.onReadyToSend((signal) => calls.push(signal?.isCmdFail));
  go('online');
  expect(calls).toEqual([]);
  result(false, 'a');
  queue.pop();
  result(true, 'a');
  go('online');
  expect(calls).toEqual([true, false, false]);
  watcher.onReadyToSend(() => calls.push('now'));
  expect(calls.at(-1)).toBe('now');
});

test('who waits once is called when the last command is through, on request only by a success', () => {
  const { watcher, go, calls, result } = watch('a', 'b');
  go('online');
  watcher.onceReadyToSend(() => calls.push('once'), watcher.IGNORE_FAIL_COMMANDS);
  result(true, 'a');
  result(false, 'b');
  expect(calls).toEqual([]);
  result(true, 'a');
  result(true, 'b');
  expect(calls).toEqual(['once']);
});
