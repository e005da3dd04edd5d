import { expect, test } from 'vitest';
import type { FileCallback } from './FileBackend';
import { FileQueue } from './FileQueue';

test('jobs run one at a time, beside those that have let the others go on', () => {
  const queue = new FileQueue();
  const trace: string[] = [];
  const running = new Map<string, FileCallback>();
  const put = (name: string, isReleasing = false) =>
    queue.putToQueue(
      (done, next) => {
        trace.push(name);
        running.set(name, done);
        if (isReleasing) next();
      },
      (_error, code) => trace.push(`${name} ended ${code}`),
    );
  put('early');
  expect(trace).toEqual([]);
  queue.startQueue();
  put('download', true);
  put('read');
  put('write');
  expect(trace).toEqual(['early']);
  running.get('early')!(false, 0);
  expect(trace.slice(1)).toEqual(['early ended 0', 'download', 'read']);
  running.get('download')!(true, 3);
  running.get('read')!(false, 0);
  running.get('read')!(false, 0);
  expect(trace.slice(4)).toEqual(['download ended 3', 'read ended 0', 'write']);
});

test('neither a failing job nor a failing callback stops the queue, however long it is', async () => {
  const queue = new FileQueue();
  const codes: number[] = [];
  const fail = () => {
    throw new Error('expected in this test');
  };
  queue.putToQueue((done) => done(false, 0), fail);
  queue.putToQueue(fail, (_error, code) => codes.push(code));
  for (let index = 0; index < 20_000; index++) {
    queue.putToQueue(
      (done) => done(false, 0),
      (_error, code) => codes.push(code),
    );
  }
  queue.startQueue();
  await expect.poll(() => codes.length).toBe(20_001);
  expect(codes.slice(0, 2)).toEqual([-1, 0]);
});
