import { afterEach, expect, test, vi } from 'vitest';
import { readTogether } from './readTogether';

afterEach(() => void vi.useRealTimers());

test('reads that begin together are one request; a later one asks again', async () => {
  vi.useFakeTimers();
  const answers: ((version: string) => void)[] = [];
  const readList = vi.fn(
    (ids: readonly string[]) =>
      new Promise<{ id: string; version: string }[]>((resolve) =>
        answers.push((version) => resolve(ids.filter((id) => id !== 'gone').map((id) => ({ id, version })))),
      ),
  );
  const read = readTogether(readList);
  const first = Promise.all(['a', 'b', 'a', 'gone'].map(read));
  await vi.runAllTimersAsync();
  const again = read('a');
  await vi.runAllTimersAsync();
  expect(readList.mock.calls).toEqual([[['a', 'b', 'gone']], [['a']]]);
  answers[1]!('new');
  answers[0]!('old');
  expect((await first).map((item) => item?.version)).toEqual(['old', 'old', 'old', undefined]);
  expect(await again).toEqual({ id: 'a', version: 'new' });
});
