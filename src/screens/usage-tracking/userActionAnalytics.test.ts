import { expect, expectTypeOf, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { HttpRequest } from '~/server/rest/HttpRequest';
import type { UserRecord } from '~/server/session/CurrentUser';
import type { AnalyticsEventArgs } from '~/vocabulary/AnalyticsEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { ProductAnalytics } from './productAnalyticsSdk';
import { UsageFeedClass } from './UsageFeed';
import { UserActionAnalyticsClass } from './userActionAnalytics';

const ANN = { id: 'ann', position: 'Foreman' };
const BOB = { id: 'bob' };
const IS_ANN = 'ann is {"role":"role_test","org":"north","position":"Foreman"}';
const IS_BOB = 'bob is {"role":"role_test","org":"north","position":"empty position"}';

const settle = () => new Promise((resolve) => setTimeout(resolve));

function setUp({ stored = null as UserRecord | null, key = 'key', logins = async () => [{}, {}] } = {}) {
  const bus = new EventBus('test');
  const session = { user: stored, getCurrentUser: () => session.user };
  const feed = new UsageFeedClass(bus, session);
  feed.install();
  const sent: string[] = [];
  const start = vi.fn(async (): Promise<ProductAnalytics> => ({
    identify: (id, properties) => void sent.push(`${id} is ${JSON.stringify(properties)}`),
    track: (id, event) => void sent.push(`${id} ${event}`),
  }));
  const config = { id: 'north', amplitudeApiKey: key };
  const analytics = new UserActionAnalyticsClass(feed, config, start);
  const get = vi.fn().mockImplementation(() => new HttpRequest(logins(), () => {}));
  const arrive = () => {
    analytics.init({ get });
    feed.release();
  };
  const logIn = (user: UserRecord) => {
    session.user = user;
    bus.trig(CalverinEvents.onLogin, {});
  };
  return { analytics, config, sent, start, get, arrive, logIn };
}

test.each([
  ['the first login', { logins: async () => [{}] }, [IS_ANN, 'ann LaunchFirstTime', 'ann SessionStart']],
  ['a later login', {}, [IS_ANN, 'ann SessionStart']],
  ['a login whose history cannot be read', { logins: () => Promise.reject(new Error('gone')) }, [IS_ANN]],
  ['a start with a stored user', { stored: ANN }, [IS_ANN, 'ann SessionStart', IS_ANN, 'ann SessionStart']],
])('%s is sent alike whether analytics arrives before or after it', async (_, options, expected) => {
  for (const isLate of [false, true]) {
    const { sent, arrive, logIn } = setUp(options);
    if (!isLate) arrive();
    logIn(ANN);
    if (isLate) arrive();
    await settle();
    expect(sent).toEqual(expected);
  }
});

test('a first launch is never given to the user who logged in next', async () => {
  const answers = [[{}], [{}, {}]];
  const { sent, arrive, logIn } = setUp({ logins: async () => answers.shift()! });
  arrive();
  logIn(ANN);
  logIn(BOB);
  await settle();
  expect(sent).toContain(IS_BOB);
  expect(sent.filter((line) => line.includes('LaunchFirstTime'))).toEqual(['ann LaunchFirstTime']);
});

test('nothing is loaded or asked until a configuration brings a key, and a failed download is tried again', async () => {
  const { analytics, config, sent, start, get, arrive, logIn } = setUp({ key: '' });
  arrive();
  logIn(ANN);
  analytics.logEvent('RequestCreated');
  await settle();
  expect([start.mock.calls, get.mock.calls]).toEqual([[], []]);

  config.amplitudeApiKey = 'key';
  start.mockRejectedValueOnce(new Error('offline'));
  analytics.logEvent('RequestFormFilled');
  await settle();
  analytics.logEvent('RequestOpened', { by_participant: true });
  await settle();
  expect(sent).toEqual(['ann RequestOpened']);
});

test('an event compiles only with its own properties', () => {
  expectTypeOf<['RequestOpened']>().not.toExtend<AnalyticsEventArgs>();
  expectTypeOf<['RequestOpened', { by_author: boolean }]>().not.toExtend<AnalyticsEventArgs>();
  expectTypeOf<['RequestCraeted']>().not.toExtend<AnalyticsEventArgs>();
});
