import { expect, test, vi } from 'vitest';
import { AsyncUtils } from './AsyncUtils';

test('takes a long list whose steps end at once, in order, and is done once', () => {
  const seen: number[] = [];
  const done = vi.fn();
  const list = Array.from({ length: 100_000 }, (_, index) => index);
  AsyncUtils.forEach(
    list,
    (next, item) => {
      seen.push(item);
      next();
    },
    done,
  );
  expect(seen).toEqual(list);
  expect(done).toHaveBeenCalledOnce();
});

test('waits for steps that end later', async () => {
  const events: string[] = [];
  await new Promise<void>((resolve) => {
    AsyncUtils.forEach(
      ['a', 'b'],
      (next, item) => {
        events.push(`${item} begins`);
        setTimeout(() => {
          events.push(`${item} ends`);
          next();
        });
      },
      resolve,
    );
  });
  expect(events).toEqual(['a begins', 'a ends', 'b begins', 'b ends']);
});

type Callback = (error: unknown, ...results: number[]) => void;

test('hands results on until a step fails', () => {
  const done = vi.fn();
  const add = (a: number, b: number, callback: Callback) => callback(null, a + b);
  const fail = (sum: number, callback: Callback) => callback(`no ${sum}`);
  const never = vi.fn();
  AsyncUtils.waterfall([(callback: Callback) => callback(null, 1, 2), add, fail, never], done);
  expect(done.mock.calls).toEqual([['no 3']]);
  expect(never).not.toHaveBeenCalled();
});
