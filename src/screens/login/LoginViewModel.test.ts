import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { translate } from '~/i18n/translate';
import { EventBus } from '~/kernel/base/EventBus';
import type { OpenedPage, PhoneBridge } from '~/kernel/bridge/PhoneBridge';
import { AppConfig } from '~/kernel/config/AppConfig';
import { loadPages } from '~/kernel/ports/loadPages';
import { notify } from '~/kernel/ports/notify';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Route } from '~/page-framework/router/Route';
import { Notify } from '~/components/notices/Notify';
import { OpenAppByUrlEvents } from '~/vocabulary/events/pages/OpenAppByUrlEvents';
import { LoginPanes } from './LoginPanes';
import { LoginViewModel } from './LoginViewModel';

const { features, server } = AppConfig;
const CLOSED = 'notices closed';
const CREDENTIALS = { email: 'user@example.com', password: 'Secret-1' };

let run: unknown[];
let time: number;
let putBack: () => void;

/** A login page whose servers answer what `answers` says; `run` lists what happens. */
function open({ answers = {}, stored = null, host = 'dev' }: Partial<Setup> = {}) {
  const request = (name: keyof Setup['answers']) => async (data: object) => {
    run.push(data);
    const answer = answers[name];
    if (answer instanceof Error) throw answer.cause;
    return answer as never;
  };
  const model = new LoginViewModel(
    { login: request('login'), forgot: request('forgot'), reset: request('reset') },
    {
      login: (address, done) => {
        run.push(`enter ${address}`);
        done(address === 'nobody.com');
      },
      logout: () => void run.push('left the organisation'),
      getSubnetDomain: () => stored,
      hasSubnetDomain: () => Boolean(stored),
    },
    { openMainPage: () => void run.push('main page'), isCorporate: () => host === 'dev' },
    {
      isCommonDomain: () => host !== 'acme.com',
      isDevDomain: () => host === 'dev',
      getWebDomain: () => host,
      createUrl: (address) => `https://${address}`,
    },
    (address) => void run.push(`leave for ${address}`),
    { setUser: (user) => void run.push(user) },
    () => time,
  );
  const type = ({ email, password } = CREDENTIALS) => {
    model.onChangeEmailField({ target: { value: email } });
    model.onChangePasswordField({ target: { value: password } });
  };
  return { model, type };
}

interface Setup {
  answers: { login?: unknown; forgot?: unknown; reset?: unknown };
  stored: string | null;
  host: 'dev' | 'shared' | 'acme.com';
}

/** An answer that is a failure of this kind. */
const refusal = (cause: unknown) => new Error('refused', { cause });

beforeEach(() => {
  run = [];
  time = 1_000_000;
  AppConfig.features = {};
  AppConfig.server = { ...server, nServiceUrl: 'https://server/nrs' };
  putBack = notify.fill((_variant, key) => void run.push(key));
  vi.spyOn(Notify, 'close').mockImplementation(() => void run.push(CLOSED));
  vi.spyOn(translate, 'setLang').mockImplementation((language) => void run.push(language));
});

afterEach(() => {
  Object.assign(AppConfig, { features, server });
  putBack();
  globalThis.phoneBridge = undefined;
  sessionStore.remove('single-sign-on');
  sessionStore.remove('back-page');
  vi.restoreAllMocks();
});

const USER = { id: 'u1', accessToken: 'token', lang: 'ru' };
const LEFT = { code: 101, message: 'Wrong' };
const remaining = (message: unknown) => refusal({ ...LEFT, response: { message } });

test.each<[string, unknown, unknown[]]>([
  ['lets the user in', USER, [USER, CLOSED, 'ru', 'main page']],
  [
    'without a token',
    { id: 'u1', lang: 'en' },
    [{ id: 'u1', lang: 'en' }, CLOSED, 'login.loginError', 'en', 'main page'],
  ],
  ['answered by a web site', '<html>', ['system.errorHttpParse']],
  ['refused', refusal(LEFT), ['Wrong']],
  ['refused, with few attempts left', remaining(3), ['Wrong. Attempts left: 3']],
  ['refused, with many attempts left', remaining('4'), ['Wrong']],
  ['refused without a word', refusal({ message: '' }), ['system.errorHttpParse']],
  ['that could not be sent', refusal(undefined), ['system.errorHttpParse']],
  ['without a connection', refusal({ code: 1000, message: 'Network Error' }), ['system.checkServConn']],
])('a login %s', async (_, answer, expected) => {
  vi.spyOn(translate, 'getTranslate').mockImplementation((key) =>
    key === 'login.attemptsLeft' ? 'Attempts left: ' : key,
  );
  const { model, type } = open({ answers: { login: answer } });
  type();
  const logins = Promise.all([model.login(), model.login()]);
  expect(model.isLoading).toBe(true);
  await logins;
  expect(model.isLoading).toBe(false);
  expect(run).toEqual([CREDENTIALS, ...expected]);
});

test('the blank that a keyboard adds after a suggested address is no part of it', async () => {
  const { model, type } = open({ answers: { login: USER } });
  type({ ...CREDENTIALS, email: `${CREDENTIALS.email} ` });
  await model.login();
  expect(run[0]).toEqual(CREDENTIALS);
});

test('the login stays covered until the pages have arrived', async () => {
  let arrive = () => {};
  const restore = loadPages.fill(() => new Promise((resolve) => (arrive = resolve)));
  const { model, type } = open({ answers: { login: USER } });
  type();
  const login = model.login();
  await expect.poll(() => run).toContain('main page');
  expect(model.isLoading).toBe(true);
  arrive();
  await login;
  restore();
  expect(model.isLoading).toBe(false);
});

test.each([
  ['before the login leads there', false, ['/login', '/project-ic/pj=p']],
  ['that the former user could not open is not for the next one', true, ['/login']],
])('a link from outside %s', async (_, isLoggedIn, opened) => {
  onTestFinished(() => void vi.restoreAllMocks());
  const pushState = vi.spyOn(Route, 'pushState').mockReturnThis();
  vi.spyOn(CurrentUser, 'isLoggedIn').mockReturnValue(isLoggedIn);
  const bus = new EventBus('login');
  const { model, type } = open({ answers: { login: { accessToken: 't' } } });
  model.install(bus);
  bus.trig(OpenAppByUrlEvents.onOpen, { url: '/project-ic/pj=p', pageId: 'project-ic', pushed: false });
  type();
  await model.login();
  expect(pushState.mock.calls.flat()).toEqual(opened);
});

test('what is plainly wrong is not sent', async () => {
  const { model, type } = open();
  type({ email: 'user', password: 'x' });
  await model.login();
  await model.remindPassword();
  type({ email: 'user@example.com', password: '' });
  await model.login();
  await model.setNewPassword();
  model.onChangeOrgUrl({ target: { value: '  ' } });
  model.subnetLogin();
  expect(run).toEqual(Array(5).fill('login.notValid'));
  expect(model.isLoading).toBe(false);
});

test.each<[string, unknown, number, unknown[]]>([
  ['is not repeated at once', {}, 10_000, [CLOSED, 'login.forgot.checkYourEmail', 'login.forgot.yourEmailSend']],
  [
    'is repeated later',
    {},
    10_001,
    [CLOSED, 'login.forgot.checkYourEmail', 'again', CLOSED, 'login.forgot.checkYourEmail'],
  ],
  ['was sent before', { code: 111 }, 1, [CLOSED, 'login.forgot.yourEmailSend', 'login.forgot.yourEmailSend']],
  ['refused as sent', refusal({ code: 111, message: 'Sent' }), 1, ['Sent', 'login.forgot.yourEmailSend']],
  ['that failed is repeated at once', refusal({}), 1, ['system.errorHttpParse', 'again', 'system.errorHttpParse']],
])('a reminder %s', async (_, answer, passed, expected) => {
  const { model, type } = open({ answers: { forgot: answer } });
  type();
  await model.remindPassword();
  time += passed;
  type();
  await model.remindPassword();
  const request = { email: CREDENTIALS.email };
  expect(run).toEqual([request, ...expected.map((each) => (each === 'again' ? request : each))]);
});

test('a mailed link sets the password and leads to the login', async () => {
  const { model, type } = open({ answers: { reset: {} } });
  model.switchToResetPane(['start', 'reset', 'secret']);
  type();
  await Promise.all([model.setNewPassword(), model.setNewPassword()]);
  expect(run).toEqual([{ password: CREDENTIALS.password, resetToken: 'secret' }, CLOSED]);
  expect(model.currentPane).toBe(LoginPanes.LOGIN);
});

test.each<[string, Partial<Setup>, { keyCloak?: boolean; skipSubnetPage?: boolean }, string, unknown[]]>([
  ['any organisation', { host: 'shared' }, {}, LoginPanes.SUBNET_LOGIN, []],
  ['any organisation, without the question', { host: 'shared' }, { skipSubnetPage: true }, LoginPanes.LOGIN, []],
  ['a known organisation', { host: 'shared', stored: 'a.com' }, {}, LoginPanes.LOGIN, ['leave for https://a.com']],
  ['its own host', { host: 'acme.com', stored: 'acme.com' }, {}, LoginPanes.LOGIN, ['enter acme.com']],
  [
    'single sign-on',
    { host: 'dev' },
    { keyCloak: true },
    LoginPanes.LOGIN,
    ['leave for https://server/oauth2/authorization/keycloak'],
  ],
])('the page of %s begins rightly', (_, setup, switches, pane, expected) => {
  AppConfig.features = switches;
  const { model } = open(setup);
  model.checkSubnetByDomain();
  model.switchToStartPage();
  expect([model.currentPane, run]).toEqual([pane, expected]);
  expect(sessionStore('single-sign-on')).toBe(switches.keyCloak ?? null);
});

test('a refusal does not stay over the next pane', () => {
  const { model } = open({ host: 'shared' });
  model.onChangeOrgUrl({ target: { value: 'acme.com' } });
  model.subnetLogin();
  model.forgotPassword();
  expect(run).toEqual(['enter acme.com', CLOSED, 'leave for https://acme.com', CLOSED]);
});

test('an organisation that is read late leaves the pane for a forgotten password open', () => {
  const { model } = open({ host: 'acme.com' });
  model.forgotPassword();
  model.checkSubnetByDomain();
  expect(model.currentPane).toBe(LoginPanes.FORGOT_PASSWORD);
});

test.each([
  ['that nobody knows', true, 'login.subnet.notValid'],
  ['that is entered without a network', false, 'system.checkServConn'],
])('an organisation %s is told, and can be corrected', (_, isOnline, notice) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
  const { model } = open({ host: 'shared' });
  model.onChangeOrgUrl({ target: { value: ' nobody.com/?from=mail#/login ' } });
  model.subnetLogin();
  expect([run, model.currentPane, model.isLoading]).toEqual([
    ['enter nobody.com', notice],
    LoginPanes.SUBNET_LOGIN,
    false,
  ]);
});

test.each<[string, string | undefined, string, unknown[]]>([
  ['refuses', 'https://app/#/successLogin?errorCode=500', LoginPanes.ERROR, []],
  ['is closed', undefined, LoginPanes.SUBNET_LOGIN, ['left the organisation']],
])('single sign-on inside the phone %s', (_, landing, pane, expected) => {
  const listeners = new Map<string, (event: { url: string }) => void>();
  const page: OpenedPage = {
    on: (event, listener) => void listeners.set(event, listener),
    insertStyles() {},
    close: () => listeners.get('exit')!({ url: '' }),
  };
  globalThis.phoneBridge = { inAppBrowser: { open: () => page } } as unknown as PhoneBridge;
  const { model } = open({ stored: 'acme.com' });
  model.redirectToKeycloak();
  if (landing) listeners.get('loadstart')!({ url: landing });
  else page.close();
  expect([model.currentPane, run]).toEqual([pane, expected]);
});
