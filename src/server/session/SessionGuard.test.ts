import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { endServerSession } from '~/kernel/ports/endServerSession';
import { endSession } from '~/kernel/ports/endSession';
import { notify } from '~/kernel/ports/notify';
import { localStore } from '~/kernel/storage/localStore';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { UploadPlanEvents } from '~/vocabulary/events/plans/UploadPlanEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { CurrentUserClass } from './CurrentUser';
import { SessionGuardClass } from './SessionGuard';
import { TokenRefresherClass } from './TokenRefresher';

const KEY = 'session-guard-test';
const TOKEN_RAN_OUT = 214;
const MINUTE_MS = 60_000;
const { maxInactiveSessionTime } = AppConfig;
const activeAt = new LsStorage<number>(`${KEY}-activity`);

const calls: string[] = [];
let restorePorts: (() => void)[] = [];
let bus: EventBus;
let page: EventTarget;
let user: CurrentUserClass;
let guard: SessionGuardClass;

beforeEach(() => {
  vi.useFakeTimers();
  calls.length = 0;
  bus = new EventBus('session-guard-test');
  user = new CurrentUserClass(bus, KEY, { setUser: () => {}, dropUser: () => {} });
  user.setUser({ id: 'u1', accessToken: 'old' });
  restorePorts = [
    notify.fill((variant, key) => void calls.push(`${variant} ${key}`)),
    endServerSession.fill(() => {
      calls.push('server logout');
      return Promise.reject(new Error('offline'));
    }),
    endSession.fill(() => {
      calls.push('logout');
      user.dropUser();
    }),
  ];
  page = new EventTarget();
  guard = new SessionGuardClass(bus, user, () => true, new TokenRefresherClass(user), page, activeAt);
  guard.install();
});

afterEach(() => {
  for (const restore of restorePorts) restore();
  AppConfig.maxInactiveSessionTime = maxInactiveSessionTime;
  localStore.remove(KEY);
  activeAt.clear();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const NOTICE = 'error login.logoutDueToWrongSession';
const renewal = (token: string, status = 200) => Response.json({ response: token }, { status });
const refuse = (code: number | undefined, token = user.getToken()) =>
  bus.trig(RequestEvents.tokenError, { code }, token);

test('a burst of refusals renews the token once, late ones of the old token or of none change nothing', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => renewal('new'));
  for (let request = 0; request < 3; request++) {
    refuse(TOKEN_RAN_OUT);
    await vi.advanceTimersByTimeAsync(50);
  }
  await vi.advanceTimersByTimeAsync(200);
  refuse(TOKEN_RAN_OUT, 'old');
  refuse(106, 'old');
  refuse(106, '');
  await vi.advanceTimersByTimeAsync(1000);
  expect(fetch).toHaveBeenCalledOnce();
  expect(fetch.mock.lastCall![1]!.headers).toMatchObject({ 'x-auth-token': 'old' });
  expect([user.getToken(), calls]).toEqual(['new', []]);
});

test('a renewal that the former user has asked for does not give his token to the next one', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_, request) => {
    const token = (request!.headers as Record<string, string>)['x-auth-token'];
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return renewal(`renewed ${token}`);
  });
  refuse(TOKEN_RAN_OUT);
  await vi.advanceTimersByTimeAsync(500);
  user.setUser({ id: 'u2', accessToken: 'next' });
  refuse(TOKEN_RAN_OUT);
  await vi.advanceTimersByTimeAsync(2000);
  expect([user.getToken(), calls]).toEqual(['renewed next', []]);
});

test('a server that is away or busy does not end the session: the renewal waits for it', async () => {
  const brokenOff = new Response(new ReadableStream({ start: (body) => body.error(new TypeError()) }));
  const fetch = vi.spyOn(globalThis, 'fetch');
  fetch
    .mockRejectedValueOnce(new TypeError())
    .mockResolvedValueOnce(renewal('', 503))
    .mockResolvedValueOnce(renewal('', 429))
    .mockResolvedValueOnce(new Response('<html>Log in to the Wi-Fi</html>'))
    .mockResolvedValueOnce(brokenOff)
    .mockResolvedValueOnce(new Response('<html>Blocked by the company', { status: 403 }))
    .mockResolvedValueOnce(new Response('Internal Server Error', { status: 500 }))
    .mockResolvedValueOnce(new Response('404 page not found', { status: 404 }))
    .mockResolvedValue(renewal('new'));
  refuse(TOKEN_RAN_OUT);
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect([user.getToken(), calls]).toEqual(['new', []]);
});

test('a server whose renewal fails without a reason is asked for ten minutes', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('', { status: 500 }));
  refuse(TOKEN_RAN_OUT);
  await vi.advanceTimersByTimeAsync(10 * MINUTE_MS);
  expect(calls).toEqual([]);
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(calls).toEqual([NOTICE, 'logout']);
});

test('a refused request does not wait as long as the renewal does', async () => {
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError());
  refuse(TOKEN_RAN_OUT);
  void guard.awaitTokenRenewal('old').then(() => calls.push('given up'));
  await vi.advanceTimersByTimeAsync(9000);
  expect(calls).toEqual([]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(calls).toEqual(['given up']);
});

test.each([
  ['a wrong token', 106, undefined, [NOTICE, 'logout']],
  ['an ended session', 202, undefined, [NOTICE, 'logout']],
  ['a closed session', 215, undefined, [NOTICE, 'logout']],
  ['a refused renewal', TOKEN_RAN_OUT, renewal('', 401), [NOTICE, 'logout']],
  ['a renewal refused with a reason', TOKEN_RAN_OUT, renewal('', 500), [NOTICE, 'logout']],
  ['a renewal refused without a word', TOKEN_RAN_OUT, new Response('', { status: 403 }), [NOTICE, 'logout']],
  ['a server without renewals', TOKEN_RAN_OUT, new Response('<html>', { status: 404 }), [NOTICE, 'logout']],
  ['a renewal without a token', TOKEN_RAN_OUT, renewal(''), [NOTICE, 'logout']],
  ['another code', 101, undefined, []],
  ['no code', undefined, undefined, []],
])('%s', async (_, code, answer, expected) => {
  if (answer) vi.spyOn(globalThis, 'fetch').mockResolvedValue(answer);
  refuse(code);
  await vi.advanceTimersByTimeAsync(1000);
  expect(calls).toEqual(expected);
});

test('without a user the logout needs no notice', async () => {
  user.dropUser();
  refuse(106);
  await vi.advanceTimersByTimeAsync(1000);
  expect(calls).toEqual(['logout']);
});

test('idleness ends the session, also by a limit that came with a later configuration', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  AppConfig.maxInactiveSessionTime = undefined;
  bus.trig(CalverinEvents.onLogin, {});
  await vi.advanceTimersByTimeAsync(100 * MINUTE_MS);
  AppConfig.maxInactiveSessionTime = 30;
  bus.trig(CalverinEvents.onLogin, {});
  await vi.advanceTimersByTimeAsync(29 * MINUTE_MS);
  page.dispatchEvent(new MouseEvent('click'));
  await vi.advanceTimersByTimeAsync(29 * MINUTE_MS);
  // A drawing is on its way to the server.
  bus.trig(UploadPlanEvents.onProgress, {} as never);
  await vi.advanceTimersByTimeAsync(29 * MINUTE_MS);
  expect(calls).toEqual([]);
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(calls).toEqual(['server logout', NOTICE, 'logout']);
});

test('an idle logout that the server answers late leaves the next user alone', async () => {
  let answer = () => {};
  restorePorts.push(endServerSession.fill(() => new Promise<void>((resolve) => (answer = resolve))));
  AppConfig.maxInactiveSessionTime = 30;
  bus.trig(CalverinEvents.onLogin, {});
  await vi.advanceTimersByTimeAsync(30 * MINUTE_MS);
  user.dropUser();
  bus.trig(CalverinEvents.onLogout);
  user.setUser({ id: 'u2', accessToken: 'other' });
  bus.trig(CalverinEvents.onLogin, {});
  answer();
  await vi.advanceTimersByTimeAsync(0);
  expect([user.getUserId(), calls]).toEqual(['u2', []]);
});

test('an idle user is logged out soon, also over a silent connection', async () => {
  restorePorts.push(endServerSession.fill(() => new Promise(() => {})));
  AppConfig.maxInactiveSessionTime = 30;
  bus.trig(CalverinEvents.onLogin, {});
  await vi.advanceTimersByTimeAsync(30 * MINUTE_MS + 5000);
  expect(calls).toEqual([NOTICE, 'logout']);
});

test.each([
  ['of an idle user', () => void bus.trig(CalverinEvents.onLogin, {}), ['saved', 'server logout', NOTICE, 'logout']],
  [
    'on a phone whose session the server has ended, as it answers again and again',
    () => [0, 500].forEach((ms) => void setTimeout(refuse, ms, 106)),
    ['saved', NOTICE, 'logout'],
  ],
])('a text that is being typed is saved before the logout %s', async (_, begin, expected) => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  const field = document.body.appendChild(document.createElement('input'));
  field.addEventListener('blur', () => setTimeout(() => calls.push('saved'), 1000));
  field.focus();
  AppConfig.maxInactiveSessionTime = 30;
  begin();
  await vi.advanceTimersByTimeAsync(31 * MINUTE_MS);
  expect(calls).toEqual(expected);
  field.remove();
});

test('who is active in another window, or has logged out, is not idle', async () => {
  AppConfig.maxInactiveSessionTime = 30;
  bus.trig(CalverinEvents.onLogin, {});
  await vi.advanceTimersByTimeAsync(20 * MINUTE_MS);
  activeAt.save(Date.now());
  await vi.advanceTimersByTimeAsync(29 * MINUTE_MS);
  user.dropUser();
  bus.trig(CalverinEvents.onLogout);
  await vi.advanceTimersByTimeAsync(100 * MINUTE_MS);
  expect(calls).toEqual([]);
});
