import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { OnlineCheck } from './OnlineCheck';
import { whileAnswering } from './whileAnswering';

test('a read without an answer ends when the server is found silent, and the next one at once', async () => {
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  vi.useFakeTimers();
  const isSilent = vi.spyOn(OnlineCheck, 'isSilent').mockReturnValue(false);
  Broadcast.one(RequestEvents.noAnswer, () => {
    // A slow server has answered the first check.
    Broadcast.trig(OnlineCheckEvents.checked);
    isSilent.mockReturnValue(true);
    Broadcast.trig(OnlineCheckEvents.checked);
  });
  const ask = vi.fn(() => new Promise(() => {}));
  const ends = [whileAnswering(ask).catch((failure: unknown) => failure)];
  await vi.advanceTimersByTimeAsync(3000);
  ends.push(whileAnswering(ask).catch((failure: unknown) => failure));
  expect([await Promise.all(ends), ask.mock.calls.length]).toEqual([[{ code: 1000 }, { code: 1000 }], 1]);
});
