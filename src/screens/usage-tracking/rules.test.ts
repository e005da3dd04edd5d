import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { UserRecord } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { RuleDefinition } from './createTrackmanRule';
import { LoginPageRule } from './LoginPageRule';
import { RouteRule } from './RouteRule';
import { startWebCounter } from './startWebCounter';
import { SystemRule } from './SystemRule';
import { Trackman } from './Trackman';
import { UsageFeedClass } from './UsageFeed';

function setUp() {
  const bus = new EventBus('test');
  const session = { user: null as UserRecord | null, getCurrentUser: () => session.user };
  const feed = new UsageFeedClass(bus, session);
  feed.install();
  const recorded: string[] = [];
  vi.spyOn(Trackman, 'event').mockImplementation(({ action, label = '' }) => void recorded.push(`${action} ${label}`));
  const arrive = (...rules: RuleDefinition[]) => {
    for (const rule of rules) rule.onStart?.(feed);
    feed.release();
  };
  return { bus, session, recorded, arrive };
}

afterEach(() => vi.restoreAllMocks());

test.each([
  [
    ['/project-works/pj=1', '/project-works/pj=1', '/project-works/pj=2'],
    ['/project-works/pj=1', '/project-works/pj=2'],
  ],
  [
    ['successLogin?accessToken=secret', '/login/?errorCode=1'],
    ['successLogin', '/login/'],
  ],
  [['/start/reset/secret', '/start/reset/other'], ['/start']],
  [
    ['start/reset/secret?a=b', '/starter/kit'],
    ['start', '/starter/kit'],
  ],
])('the routes %j are recorded as %j', (addresses, labels) => {
  const { bus, recorded, arrive } = setUp();
  arrive(RouteRule);
  for (const address of addresses) bus.trig(RouteEvents.changed, address);
  expect(recorded).toEqual(labels.map((label) => `changed ${label}`));
});

test('what happened before the rules arrived is recorded in order, with the user of its time', () => {
  const { bus, session, recorded, arrive } = setUp();
  const logIn = (email: string, appStarted?: boolean) => {
    session.user = { email };
    bus.trig(CalverinEvents.onLogin, { appStarted });
  };
  const logOut = () => {
    session.user = null;
    bus.trig(CalverinEvents.onLogout);
  };
  logIn('stored@example.com', true);
  logOut();
  bus.trig(RouteEvents.changed, '/login');
  logIn('ann@example.com');
  logOut();
  logIn('bob@example.com');
  arrive(SystemRule, RouteRule);
  logOut();
  expect(recorded).toEqual([
    'started version:2.6.16',
    'logout stored@example.com',
    'changed /login',
    'login ann@example.com',
    'logout ann@example.com',
    'login bob@example.com',
    'logout bob@example.com',
  ]);
});

test('only fields and buttons with a name are recorded', () => {
  const { recorded } = setUp();
  for (const name of ['email', '']) {
    LoginPageRule.logFieldFocus(name);
    LoginPageRule.logBtnClick(name);
  }
  expect(recorded).toEqual(['field-focus email', 'btn-click email']);
});

test('a rule that throws disturbs neither the other rules nor the app', () => {
  const { bus, recorded, arrive } = setUp();
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const app = vi.fn();
  bus.on(RouteEvents.changed, app);
  arrive({ onStart: (events) => events.on(RouteEvents.changed, () => JSON.parse('{')) }, RouteRule);
  bus.trig(RouteEvents.changed, '/login');
  expect(recorded).toEqual(['changed /login']);
  expect(app).toHaveBeenCalledOnce();
  expect(logged).toHaveBeenCalledOnce();
});

test('the web counter is created only when it is enabled and has an id, and may fail', () => {
  const create = vi
    .fn()
    .mockReturnValueOnce('counter')
    .mockImplementation(() => JSON.parse('{'));
  const library = { onReady: (start: () => void) => start(), create };
  for (const metrics of [
    { enable: false, yaId: 1 },
    { enable: true },
    { enable: true, yaId: 2 },
    { enable: true, yaId: 3 },
  ]) {
    startWebCounter(metrics, library);
  }
  expect(create.mock.calls).toMatchObject([[{ id: 2 }], [{ id: 3 }]]);
  expect(globalThis.webCounter).toBe('counter');
});
