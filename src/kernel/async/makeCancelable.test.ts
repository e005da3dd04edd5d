import { expect, test } from 'vitest';
import { makeCancelable } from './makeCancelable';

test('settles like its work unless it is cancelled first', async () => {
  const finished = makeCancelable(Promise.resolve(1));
  expect(await finished.promise).toBe(1);
  finished.cancel();

  let finish!: (value: number) => void;
  const dropped = makeCancelable(new Promise<number>((resolve) => (finish = resolve)));
  dropped.cancel();
  finish(2);
  await expect(dropped.promise).rejects.toThrow('canceled');
});
