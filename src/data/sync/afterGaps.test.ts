import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { afterGaps } from './afterGaps';

afterEach(() => vi.restoreAllMocks());

test.each([
  ['with a connection forgets nothing', true, 0],
  ['without one forgets what was read before', false, 1],
])('the first socket of an app that has started %s', (_, isOnline, times) => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(isOnline);
  const bus = new EventBus('gaps-test');
  const forget = vi.fn();
  afterGaps(forget, bus);
  bus.trig(WebsocketEvents.onSocketOpen, {} as never, {} as never);
  expect(forget).toHaveBeenCalledTimes(times);
});
