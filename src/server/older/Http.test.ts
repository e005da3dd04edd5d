import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { Suspend } from '~/kernel/base/Suspend';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { ServerCodes } from '~/server/rest/codes/ServerCodes';
import { CurrentUser } from '~/server/session/CurrentUser';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { AuthorizedHttp } from './AuthorizedHttp';
import { HttpClass, type SendOptions } from './Http';

class FakeRequest extends EventTarget {
  readonly upload = new EventTarget();
  readonly headers: Record<string, string> = {};
  readonly abort = vi.fn();
  sent: unknown[] = [];
  status = 0;
  statusText = '';
  timeout = 0;
  responseText = '';
  onload = () => {};
  onerror = () => {};
  open(type: string, url: string) {
    this.sent = [type, url];
  }
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value;
  }
  send(body: unknown) {
    this.sent.push(body);
  }
  getResponseHeader = () => '900';
  answer(status: number, responseText = '') {
    Object.assign(this, { status, responseText });
    (status ? this.onload : this.onerror)();
  }
}

let requests: FakeRequest[] = [];
const xhr = () => {
  const request = new FakeRequest();
  requests.push(request);
  return request as unknown as XMLHttpRequest;
};
const bus = new EventBus('http-test');
const http = new HttpClass(undefined, bus);
const onCode = vi.fn();

function endingsOf(suspend: Suspend): unknown[] {
  const endings: unknown[] = [];
  suspend.done((result) => endings.push('done', result)).fail((result) => endings.push('fail', result));
  return endings;
}

beforeEach(() => {
  requests = [];
  onCode.mockClear();
  vi.spyOn(ServerCodes, 'onCode').mockImplementation(onCode);
  vi.spyOn(RequestUtils, 'getHeaders').mockReturnValue({ 'x-auth-token': 'token', 'x-app-instance-id': 'app' });
});
afterEach(() => void vi.restoreAllMocks());

test('a failing request is sent again as often as asked, and reported once', () => {
  const noAnswer = vi.fn();
  bus.one(RequestEvents.noAnswer, noAnswer);
  const endings = endingsOf(http.send('/a', { resend: 2, xhr }));
  requests[0]!.answer(500);
  requests[1]!.answer(0);
  expect(endings).toEqual([]);
  requests[2]!.answer(0);
  expect(endings).toEqual(['fail', expect.objectContaining({ clientCode: 0, code: 1000, error: true })]);
  expect(onCode).toHaveBeenCalledExactlyOnceWith({ code: 1000, url: '/a', response: null });
  expect([requests.length, noAnswer.mock.calls.length]).toEqual([3, 1]);
});

test('a large answer over a weak signal has time for as long as it comes in', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(0);
  http.get('/a', { timeout: 40_000, xhr });
  now.mockReturnValue(39_000);
  requests[0]!.dispatchEvent(new ProgressEvent('progress'));
  expect(requests[0]!.timeout).toBe(79_000);
});

test('long work that a proxy has not waited for may be done all the same', () => {
  const endings = endingsOf(http.post('/a', {}, { timeoutErrorMessage: 'look first', xhr }));
  requests[0]!.answer(504, '<html>Gateway Time-out</html>');
  expect(endings).toEqual(['fail', expect.objectContaining({ message: 'look first' })]);
});

test.each(['stop', 'abort'] as const)('%s cancels the request that runs now', (end) => {
  const suspend = http.send('/a', { resend: 1, xhr });
  const endings = endingsOf(suspend);
  requests[0]!.answer(500);
  suspend[end]();
  expect(requests.map(({ abort }) => abort.mock.calls.length)).toEqual([0, 1]);
  expect(endings).toEqual([]);
});

test('the raw text is handed over unread, a raw failure is not announced', () => {
  const send = () => endingsOf(http.get('/a', { returnRaw: true, xhr }));
  const endings = [send(), send()];
  requests[0]!.answer(200, '{"code": 5');
  requests[1]!.answer(500, 'trouble');
  expect(endings).toEqual([
    ['done', expect.objectContaining({ response: '{"code": 5' })],
    ['fail', expect.objectContaining({ response: null, clientCode: 500 })],
  ]);
  expect(onCode).not.toHaveBeenCalled();
});

test.each([
  ['the end of the session is announced', 'token', 1],
  ['a late refusal of a former token is not: it would end the present session', 'renewed', 0],
])('%s', (_, present, count) => {
  vi.spyOn(CurrentUser, 'getToken').mockReturnValue(present);
  const endings = endingsOf(AuthorizedHttp.get('/a', { xhr }));
  requests[0]!.answer(401, '{"code": 202}');
  expect(endings).toEqual(['fail', expect.objectContaining({ code: 202 })]);
  expect(onCode).toHaveBeenCalledTimes(count);
});

test('an address that is none fails like a lost connection', () => {
  expect(endingsOf(http.get('http://a b:c'))).toEqual(['fail', expect.objectContaining({ clientCode: 0 })]);
});

test('progress knows the total from the header when the browser does not', () => {
  const steps: unknown[] = [];
  http.send('/a', { data: 'file', xhr }).progress((...step: number[]) => steps.push(step));
  const { upload } = requests[0]!;
  upload.dispatchEvent(new ProgressEvent('progress', { lengthComputable: true, loaded: 20, total: 50 }));
  requests[0]!.dispatchEvent(new ProgressEvent('progress', { loaded: 300 }));
  expect(steps).toEqual([
    [50, 20],
    [900, 300],
  ]);
});

const JSON_TYPE = { 'Content-Type': 'application/json; charset=UTF-8' };
const SESSION = { 'x-auth-token': 'token', 'x-app-instance-id': 'app' };

test.each<[string, (options: SendOptions) => Suspend, unknown[], object]>([
  ['post', (o) => http.post('/a', { b: 1 }, o), ['POST', '/a', '{"b":1}'], JSON_TYPE],
  ['post of a text', (o) => http.post('/a', 'b', { ...o, stringify: false }), ['POST', '/a', 'b'], JSON_TYPE],
  [
    'get with fields',
    (o) => http.get({ url: '/a?b=1', data: { c: 'd&e' }, ...o }),
    ['GET', '/a?b=1&c=d%26e', undefined],
    {},
  ],
  ['own get', (o) => AuthorizedHttp.get('/a', { cache: true, ...o }), ['GET', '/a', undefined], SESSION],
  ['own put', (o) => AuthorizedHttp.put('/a', [1], o), ['PUT', '/a', '[1]'], { ...SESSION, ...JSON_TYPE }],
  [
    "the caller's header wins unless it is empty",
    (o) => AuthorizedHttp.remove('/a', { ...o, headers: { 'x-auth-token': 'own', 'x-app-instance-id': '' } }),
    ['DELETE', '/a', undefined],
    { ...SESSION, 'x-auth-token': 'own' },
  ],
])('%s', (_, send, sent, headers) => {
  send({ xhr });
  expect(requests[0]).toMatchObject({ sent, headers });
});

test('own requests read past the cache, files go as a form', () => {
  AuthorizedHttp.get('/a?b', { xhr });
  AuthorizedHttp.sendFile('/a', new File(['text'], 'plan.pdf'), { xhr });
  expect(requests[0]!.sent[1]).toMatch(/^\/a\?b&_=\d+$/);
  expect((requests[1]!.sent[2] as FormData).get('file')).toMatchObject({ name: 'plan.pdf' });
  expect(requests[1]!.headers).toEqual(SESSION);
});
