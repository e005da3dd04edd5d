import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { Cookie } from '~/kernel/storage/Cookie';
import { localStore } from '~/kernel/storage/localStore';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { CurrentUserClass } from './CurrentUser';

const KEY = 'current-user-test';
const { features } = AppConfig;
const reporter = { setUser: vi.fn(), dropUser: vi.fn() };
const token = (claims: object) =>
  `head.${btoa(String.fromCharCode(...new TextEncoder().encode(JSON.stringify(claims))))}.signature`;

function start() {
  const bus = new EventBus('current-user-test');
  const user = new CurrentUserClass(bus, KEY, reporter);
  user.install();
  return { user, bus };
}

const keepSessionOnly = (sessionStorage: boolean) => (AppConfig.features = { ...features, sessionStorage });

beforeEach(() => {
  keepSessionOnly(false);
  vi.clearAllMocks();
});

afterEach(() => {
  AppConfig.features = features;
  localStore.remove(KEY);
  sessionStore.remove(KEY);
});

test('a login outlives a restart until the user is dropped', () => {
  start().user.setUser({ id: 'u1', email: 'anna@site.example', accessToken: 't1' });

  const { user } = start();
  expect([user.isLoggedIn(), user.getToken(), user.getUserId()]).toEqual([true, 't1', 'u1']);
  expect(reporter.setUser.mock.calls).toEqual([['anna@site.example'], ['anna@site.example']]);

  user.dropUser();
  for (const { user: dropped } of [{ user }, start()]) {
    expect([dropped.isLoggedIn(), dropped.getToken(), dropped.getUserId(), dropped.getUserSettings()]).toEqual([
      false,
      '',
      null,
      {},
    ]);
  }
  expect(reporter.dropUser).toHaveBeenCalledOnce();
});

test('a login for the browser session leaves no copy behind when the configuration changes', () => {
  const { user } = start();
  user.setUser({ id: 'u1', accessToken: 't1' });
  keepSessionOnly(true);
  user.updateUserFields({ accessToken: 't2' });
  expect([localStore(KEY), sessionStore(KEY)]).toEqual([null, { id: 'u1', accessToken: 't2' }]);

  localStore(KEY, { id: 'left by an earlier version' });
  user.dropUser();
  expect([localStore(KEY), sessionStore(KEY)]).toEqual([null, null]);
});

test('a logout where nobody is logged in leaves the login of another window alone', () => {
  const { user } = start();
  const stored = localStore(KEY, { id: 'u1', accessToken: 't1' });
  user.dropUser();
  expect(localStore(KEY)).toEqual(stored);
});

test('no question about unsent work keeps the page open once another window has changed the user', () => {
  start().user.setUser({ id: 'u1', accessToken: 't1' });
  const ask = vi.fn();
  window.addEventListener('beforeunload', ask);
  onTestFinished(() => window.removeEventListener('beforeunload', ask));
  const leave = () => window.dispatchEvent(new Event('beforeunload'));
  leave();
  expect(ask).toHaveBeenCalledOnce();
  localStore(KEY, { id: 'u2', accessToken: 't2' });
  leave();
  expect(ask).toHaveBeenCalledOnce();
});

test('a page that the browser has kept for its back button takes over the token of other windows', () => {
  const { user } = start();
  user.setUser({ id: 'u1', accessToken: 't1' });
  localStore(KEY, { id: 'u1', accessToken: 't2' });
  window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  expect(user.getToken()).toBe('t2');
});

test('changes of the user are laid over the record, those of others are not', () => {
  const { user, bus } = start();
  user.setUser({ id: 'u1', accessToken: 't1', name: 'Anna', settings: { tfaType: 'email', pushNotify: true } });
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'u1', name: 'Anna B.', settings: { tfaType: 'google' } });
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'u2', name: 'Boris' });
  bus.trig(UserEntriesEvents.onUserUpdated, { name: 'Nobody' });
  expect(start().user.getCurrentUser()).toEqual({
    id: 'u1',
    accessToken: 't1',
    name: 'Anna B.',
    settings: { tfaType: 'google', pushNotify: true },
  });
});

test('the copy for hooks and queries carries claims and no token', () => {
  const { user } = start();
  const record = {
    id: 'u1',
    accessToken: token({ name: 'Анна~?' }),
    keycloakAccessToken: 'unreadable',
    keycloakRefreshToken: 'secret',
    settings: { pushNotify: true },
  };
  user.setUser(structuredClone(record));
  const copy = user.getCurrentUserWithParsedToken()!;
  expect(copy).toEqual({
    id: 'u1',
    accessToken: { name: 'Анна~?' },
    keycloakAccessToken: {},
    settings: { pushNotify: true },
  });
  copy.settings!.pushNotify = false;
  expect(user.getCurrentUser()).toEqual(record);
});

test('a user in a cookie moves to browser storage; one that cannot be read stays', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  Cookie.set(KEY, 'no json');
  expect(start().user.getCurrentUser()).toBeNull();
  expect(Cookie.has(KEY)).toBe(true);

  Cookie.set(KEY, { id: 'u1', accessToken: 't1' }, { json: true });
  expect(start().user.isLoggedIn()).toBe(true);
  expect(Cookie.has(KEY)).toBe(false);
  vi.restoreAllMocks();
});
