import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { OnlineCheck } from './OnlineCheck';
import { whenServerAnswers } from './whenServerAnswers';

test('a request that alone gets no answer, and so brings a check each time, is repeated only when the server is found anew', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(true);
  const check = () => Broadcast.trig(OnlineCheckEvents.checked);
  const retry = vi.fn(() => Boolean(setTimeout(check, 100)));
  onTestFinished(whenServerAnswers(retry));
  check();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(retry).toHaveBeenCalledOnce();
  check();
  expect(retry).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(60_000);
  Broadcast.trig(WebsocketEvents.onSocketOpen, {} as never, { id: 'user', type: 'user' });
  expect(retry).toHaveBeenCalledTimes(3);
  // A server that was busy for a moment tells nobody.
  await vi.advanceTimersByTimeAsync(300_000);
  expect(retry).toHaveBeenCalledTimes(4);
});
