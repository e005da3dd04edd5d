import { expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { busEvent } from '~/vocabulary/eventTable';
import { RequestQueue } from './RequestQueue';

const DONE = busEvent<[null]>('all-done');

/** Work that ends when the test says so. */
function start() {
  const bus = new EventBus('request-queue-test');
  const queue = new RequestQueue(bus);
  const log: string[] = [];
  const running: { id: string; finish(): void; fail(): void }[] = [];
  bus.on(DONE, () => void log.push(DONE));

  const item = (id: string, isCancelable = true) => ({
    id,
    execute() {
      log.push(id);
      const promise = new Promise<void>((finish, fail) => running.push({ id, finish, fail }));
      return { then: promise.then.bind(promise), ...(isCancelable && { cancel: () => log.push(`cancel ${id}`) }) };
    },
  });
  const add = (...ids: string[]) => ids.forEach((id) => queue.add(item(id)));
  /** Ends the oldest run of the item. */
  const end = async (id: string, how: 'finish' | 'fail' = 'finish') => {
    const index = running.findIndex((work) => work.id === id);
    running.splice(index, 1)[0]![how]();
    await Promise.resolve();
  };
  return { queue, log, item, add, end };
}

test('requests run in order, none twice at a time, and the end is told once', async () => {
  const { queue, log, add, end } = start();
  queue.setAllRequestsDoneEvent(DONE);
  add('a', 'b', 'a', 'b');
  await end('a');
  add('a');
  await end('b');
  await end('a');
  queue.start();
  expect(log).toEqual(['a', 'b', 'a', DONE]);
});

test('a failed request holds its slot until its owner lets it go', async () => {
  const { queue, log, add, end } = start();
  add('a', 'b', 'c');
  await end('a', 'fail');
  expect([log, queue.requestIsExecuting('a')]).toEqual([['a'], true]);
  expect([queue.removeById('a'), queue.removeById('a')]).toEqual([true, false]);
  queue.abort('b');
  expect(log).toEqual(['a', 'b', 'cancel b', 'c']);
});

test('removing a waiting request starts nothing and ends nothing', () => {
  const { queue, log, add } = start();
  queue.setMaxRequestSlots(0);
  add('a');
  queue.setAllRequestsDoneEvent(DONE);
  queue.setMaxRequestSlots(1);
  expect([queue.removeById('a'), queue.isRequestExist('a'), log]).toEqual([true, false, []]);
});

test('clearing cancels what can be cancelled and forgets the rest', async () => {
  const { queue, log, item, add, end } = start();
  queue.setMaxRequestSlots(2);
  queue.setAllRequestsDoneEvent(DONE);
  queue.add(item('native', false));
  add('a', 'b');
  queue.clear();
  expect(log).toEqual(['native', 'a', 'cancel a']);

  // The transfer that could not be cancelled ends while its second attempt is running.
  add('native', 'b', 'c');
  await end('native');
  expect(log.slice(-2)).toEqual(['native', 'b']);
  await end('native');
  expect(log.at(-1)).toBe('c');
});

test('work that fails at once, or cannot start, makes room for the next', () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { queue, log, item } = start();
  const failing = item('a');
  queue.add({
    id: 'a',
    execute() {
      const request = failing.execute();
      queue.removeById('a');
      return request;
    },
  });
  queue.add({
    id: 'b',
    execute() {
      throw new Error('no such file');
    },
  });
  queue.add(item('c'));
  expect(log).toEqual(['a', 'c']);
  expect(report).toHaveBeenCalledOnce();
  report.mockRestore();
});
