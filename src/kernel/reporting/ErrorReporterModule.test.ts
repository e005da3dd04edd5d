import { isInitialized } from '@sentry/browser';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../config/AppConfig';
import { ErrorReporterClass } from './ErrorReporterModule';
import { maskTokens } from './maskTokens';

const { glitchtip } = AppConfig;
const sdk = {
  init: vi.fn(),
  setUser: vi.fn(),
  makeFetchTransport: vi.fn(),
  browserTracingIntegration: vi.fn(),
  captureConsoleIntegration: vi.fn(),
};
const load = vi.fn(async () => sdk as never);

beforeEach(() => void vi.clearAllMocks());
afterEach(() => {
  AppConfig.glitchtip = glitchtip;
  vi.restoreAllMocks();
});

test('without an address nothing is loaded', async () => {
  AppConfig.glitchtip = undefined;
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const reporter = new ErrorReporterClass(load);
  await reporter.init();
  reporter.setUser('anna@site.example');
  expect(warn.mock.lastCall).toContain('Glitchtip dsn not found');
  expect(load).not.toHaveBeenCalled();
});

test('starts once, knows who was logged in before, and sends neither tokens nor user records', async () => {
  AppConfig.glitchtip = { dsn: 'https://key@errors.example/1' };
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response());
  const reporter = new ErrorReporterClass(load);
  reporter.setUser('anna@site.example');
  await Promise.all([reporter.init(), reporter.init()]);
  expect(sdk.init).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ dsn: 'https://key@errors.example/1', release: expect.stringMatching(/^\d+\.\d+\.\d+$/) }),
  );
  expect(sdk.setUser.mock.calls).toEqual([[{ email: 'anna@site.example' }]]);

  sdk.init.mock.lastCall![0].transport({});
  const send: typeof globalThis.fetch = sdk.makeFetchTransport.mock.lastCall![1];
  const url = 'https://app.example/#/successLogin?accessToken=a.b-c&userId=7&keycloakRefreshToken=d';
  const view = 'https://app.example/view?currentUser=%7B"name":"Anna Karen","phone":"+7"%7D';
  const sent = { url, from: '#/start/reset/secret', reset: 'start/reset', view, paged: `GET ${view}&page=2` };
  await send('/errors', { body: JSON.stringify(sent) });
  expect(JSON.parse(fetch.mock.lastCall![1]!.body as string)).toEqual({
    url: 'https://app.example/#/successLogin?accessToken=...&userId=7&keycloakRefreshToken=...',
    from: '#/start/reset/...',
    reset: 'start/reset',
    view: 'https://app.example/view?currentUser=...',
    paged: 'GET https://app.example/view?currentUser=...&page=2',
  });
  expect(maskTokens(`No answer: ${view}`)).toBe('No answer: https://app.example/view?currentUser=...');
});

test('after a change of the organisation, only its own service hears of what happens', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response());
  const reporter = new ErrorReporterClass();
  const sentTo = (host: string) =>
    JSON.stringify(fetch.mock.calls.filter(([url]) => JSON.stringify(url).includes(host)));
  const useService = (host?: string) => {
    AppConfig.glitchtip = host ? { dsn: `https://key@${host}/1` } : undefined;
    return reporter.init();
  };
  await useService('first.example');
  console.info('wall');
  await expect.poll(() => sentTo('first.example')).toContain('wall');
  await useService('second.example');
  console.info('roof');
  await expect.poll(() => sentTo('second.example')).toContain('roof');
  await useService();
  expect(isInitialized()).toBe(false);
  expect(sentTo('first.example')).not.toContain('roof');
  expect(sentTo('second.example')).not.toContain('wall');
});

test('a message that has no JSON form is logged, never thrown', () => {
  const info = vi.spyOn(console, 'info').mockReturnValue();
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const reporter = new ErrorReporterClass(load);
  const circular: { self?: object } = {};
  circular.self = circular;
  reporter.captureMessage({ a: 1 }, 'synchronization error');
  reporter.captureMessage(circular);
  expect(info.mock.calls.map(([, text]) => text)).toEqual(['synchronization error: {"a":1}']);
  expect(error).toHaveBeenCalledOnce();
});
