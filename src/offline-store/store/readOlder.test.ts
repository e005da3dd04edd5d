import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { Suspend } from '~/kernel/base/Suspend';
import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { readOverGaps, readWhileOnline } from './readOlder';

afterEach(() => void vi.restoreAllMocks());

test.each([
  ['has been silent for a while', [false], 2],
  ['was only checked for the first time', [], 1],
  ['has brought more meanwhile', [false, 'progress'], 1],
])('a request over a line that %s', async (_, story, expected) => {
  const requests: Suspend[] = [];
  vi.spyOn(AuthorizedHttp, 'get').mockImplementation(() => (requests.push(new Suspend()), requests.at(-1)!));
  const isOnline = vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(false);
  const bus = new EventBus('silent');
  const answer = readOverGaps('/manifest/', {}, bus);
  for (const step of story) {
    if (step) requests[0]!.progressing(0, 1);
    else bus.trig(OnlineCheckEvents.checked);
  }
  isOnline.mockReturnValue(true);
  bus.trig(OnlineCheckEvents.online).trig(OnlineCheckEvents.checked);
  expect(requests.map(({ isAborted }) => isAborted)).toEqual(expected > 1 ? [true, false] : [false]);
  requests.at(-1)!.resolve({ response: 'all' });
  expect(await answer).toBe('all');
});

test('whoever has former data does not wait for a connection that stays away', async () => {
  const clock = vi.spyOn(Date, 'now').mockReturnValue(0);
  const request = new Suspend();
  vi.spyOn(AuthorizedHttp, 'get').mockReturnValue(request);
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(false);
  const bus = new EventBus('lost');
  const answer = readWhileOnline('/manifest/', {}, bus);
  const states = [0, 10_000, 20_000].map((now) => {
    clock.mockReturnValue(now);
    bus.trig(OnlineCheckEvents.checked);
    return request.isAborted;
  });
  expect(states).toEqual([false, false, true]);
  await expect(answer).rejects.toEqual({ error: true });
});

test('a request whose token has run out is sent again with the new one, also if another window has renewed it', async () => {
  const token = vi.spyOn(CurrentUser, 'getToken').mockReturnValue('old');
  onTestFinished(awaitTokenRenewal.fill(async () => void token.mockReturnValue('new')));
  vi.spyOn(AuthorizedHttp, 'get').mockImplementation(() =>
    CurrentUser.getToken() === 'new'
      ? new Suspend().resolve({ response: 'all' })
      : new Suspend().reject({ error: true, code: 214 }),
  );
  expect(await readOverGaps('/manifest/')).toBe('all');
});
