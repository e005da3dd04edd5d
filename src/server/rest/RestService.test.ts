import { AxiosError, type AxiosAdapter, type InternalAxiosRequestConfig } from 'axios';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { CurrentUser } from '~/server/session/CurrentUser';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { AppInstanceId } from './AppInstanceId';
import { BaseApiService } from './BaseApiService';
import { httpClient } from './httpClient';
import type { HttpRequest } from './HttpRequest';
import { PlatformRestService } from './PlatformRestService';
import { RestService } from './RestService';

const { server } = AppConfig;
const sent: InternalAxiosRequestConfig[] = [];
const events: unknown[][] = [];

/** The responses, in order; the last one repeats. Each is a status with a body, or the code of a network failure. */
let answers: (readonly [status: number, data?: unknown] | string)[];

const adapter: AxiosAdapter = async (config) => {
  sent.push(config);
  const answer = answers.length > 1 ? answers.shift()! : answers[0]!;
  if (typeof answer === 'string') throw new AxiosError('Network Error', answer, config, {});
  const [status, data] = answer;
  const response = { status, data, statusText: '', headers: {}, config };
  if (status < 300) return response;
  throw new AxiosError('refused', 'ERR_BAD_RESPONSE', config, {}, response);
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(CurrentUser, 'getToken').mockReturnValue('t1');
  AppConfig.server = { ...server, nServiceUrl: 'https://main/nrs/', additionalServiceUrl: 'https://forms/api' };
  httpClient.defaults.adapter = adapter;
  answers = [[200, 'done']];
  sent.length = 0;
  events.length = 0;
  for (const name of ['tokenError', 'noAnswer'] as const) {
    Broadcast.on(RequestEvents[name], '.rest-service-test', (...values) => void events.push([name, ...values]));
  }
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  AppConfig.server = server;
  httpClient.defaults.adapter = ['xhr', 'http', 'fetch'];
  Broadcast.off('.rest-service-test');
});

async function outcomeOf(request: HttpRequest) {
  const outcome = request.then(
    (body) => ({ body }),
    (failure) => ({ failure }),
  );
  await vi.advanceTimersByTimeAsync(1000);
  return outcome;
}

const main = new RestService();
const permissions = new BaseApiService(main, '/permission?userId=7');

test.each<[string, () => HttpRequest, string, unknown?]>([
  ['a path without slash', () => main.get('login'), 'get https://main/nrs/login'],
  ['a full address', () => main.get('https://else/ping'), 'get https://else/ping'],
  ['the platform server', () => new PlatformRestService().get('/forms'), 'get https://forms/api/forms'],
  ['parameters of the client', () => main.get('/a', { params: { ids: ['x', 'y'] } }), 'get https://main/nrs/a?ids=x,y'],
  ['ids to delete', () => permissions.deleteItem(['a']), 'delete https://main/nrs/permission?userId=7', ['a']],
  ['a query', () => permissions.getItems({ limit: 1 }), 'get https://main/nrs/permission?userId=7&limit=1'],
  ['a picture as text', () => main.uploadBase64('/a', { data: 'R0' }), 'put https://main/nrs/a', { file: 'R0' }],
])('%s reaches its address', async (_, send, address, body) => {
  expect(await outcomeOf(send())).toEqual({ body: 'done' });
  const [config] = sent;
  expect(`${config!.method} ${httpClient.getUri(config)}`).toBe(address);
  expect(config!.data).toBe(body && JSON.stringify(body));
});

test('a file travels in a form behind its further fields', async () => {
  const file = new File(['plan'], 'plan.pdf');
  await outcomeOf(main.upload('/a', { data: file, additionalData: { ids: ['x'], none: undefined } }, 'post'));
  await outcomeOf(main.uploadFromUrl('/a', { data: 'https://else/plan.pdf' }));
  expect(sent.map(({ method, data }) => [method, ...(data as FormData)])).toEqual([
    ['post', ['ids', '["x"]'], ['file', file]],
    ['put', ['fileUrl', '"https://else/plan.pdf"']],
  ]);
});

test("the session's headers go out unless the caller has his own", async () => {
  await outcomeOf(main.put('/a', { data: {} }));
  await outcomeOf(main.put('/a', { data: {}, headers: { 'x-auth-token': 'mine', 'content-type': 'text/plain' } }));
  expect(
    sent.map(({ headers }) => ['x-auth-token', 'x-app-instance-id', 'content-type'].map((name) => headers.get(name))),
  ).toEqual([
    ['t1', AppInstanceId, 'application/json; charset=UTF-8'],
    ['mine', AppInstanceId, 'text/plain'],
  ]);
});

test.each<[string, 'get' | 'post', typeof answers, number, object]>([
  ['a lost connection is tried again', 'get', ['ERR_NETWORK', [200, 'done']], 2, { body: 'done' }],
  ['a lost connection is given up', 'get', ['ERR_NETWORK'], 4, { failure: { code: 1000, message: 'Network Error' } }],
  ['a time-out is not repeated', 'post', ['ECONNABORTED'], 1, { failure: { code: 1000, message: 'Network Error' } }],
  ['a failure of the server is repeated where that is safe', 'get', [[500], [503], [200, 'done']], 3, { body: 'done' }],
  ['a failed change is not repeated', 'post', [[500, { status: 500 }]], 1, { failure: { status: 500 } }],
  ['a refusal is not repeated', 'get', [[404, { status: 404 }]], 1, { failure: { status: 404 } }],
])('%s', async (_, method, given, attempts, outcome) => {
  answers = given;
  expect(await outcomeOf(main[method]('/a'))).toMatchObject(outcome);
  expect(sent).toHaveLength(attempts);
});

test.each<[string, () => HttpRequest, number]>([
  ['a POST', () => main.post('/project/copy'), 1],
  ['a file in a POST', () => main.upload('/import', { data: new Blob() }, 'post'), 1],
  ['a repeatable POST', () => main.post('/login', { isRepeatable: true }), 4],
  ['a creation without an id', () => permissions.createItem({ name: 'A' }), 1],
  ['a creation with an id', () => permissions.createItem({ id: 'a' }), 4],
  ['a patch', () => permissions.patchItem(['a'], []), 4],
  ['a PUT that is not repeatable', () => main.upload('/import', { data: new Blob(), isRepeatable: false }), 1],
])('%s that gets no answer is sent as often as is safe, and fails', async (_, send, attempts) => {
  answers = ['ERR_NETWORK'];
  expect(await outcomeOf(send())).toMatchObject({ failure: { code: 1000 } });
  expect(sent).toHaveLength(attempts);
});

test('a creation ends when the connection stays silent, while long work of the server is waited for', async () => {
  await outcomeOf(permissions.createItem({ name: 'A' }));
  await outcomeOf(main.post('/project/copy'));
  expect(sent.map(({ timeout, timeoutErrorMessage }) => timeout && timeoutErrorMessage)).toEqual([
    'system.mayBeCreated',
    0,
  ]);
});

test('a creation that a proxy has given up may have been made', async () => {
  answers = [[504, '<html>Gateway Time-out</html>']];
  expect(await outcomeOf(permissions.createItem({ name: 'A' }))).toMatchObject({
    failure: { status: 504, message: 'system.mayBeCreated' },
  });
});

test('a refused token and a missing answer are announced', async () => {
  answers = [[401, { status: 401, message: '{"code":214}' }], 'ECONNABORTED'];
  await outcomeOf(main.get('/a'));
  await outcomeOf(main.get('/a'));
  expect(events).toEqual([
    ['tokenError', { code: 214 }, 't1', null],
    ['noAnswer', undefined, null, null],
  ]);
});

test.each<[string, [id: string | null, token: string], string[], object]>([
  ['is sent again with the renewed one', ['anna', 't2'], ['t1', 't2'], { body: 'done' }],
  ['fails when there is no other', ['anna', 't1'], ['t1'], { failure: expect.objectContaining({ status: 401 }) }],
  ['ends without a word when the session does', [null, ''], ['t1'], { failure: undefined }],
  ['is never sent in the name of the next user', ['boris', 't2'], ['t1'], { failure: undefined }],
])('a request whose token is refused %s', async (_, [id, token], tokens, outcome) => {
  const userId = vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('anna');
  onTestFinished(
    awaitTokenRenewal.fill(async () => {
      userId.mockReturnValue(id);
      vi.spyOn(CurrentUser, 'getToken').mockReturnValue(token);
    }),
  );
  answers = [
    [401, { status: 401, message: '{"code":214}' }],
    [200, 'done'],
  ];
  expect(await outcomeOf(main.post('/a'))).toEqual(outcome);
  expect(sent.map(({ headers }) => headers['x-auth-token'])).toEqual(tokens);
});

test('a request cancelled between two attempts fails with nothing', async () => {
  answers = ['ERR_NETWORK'];
  const request = main.get('/a');
  await vi.advanceTimersByTimeAsync(50);
  request.cancel();
  expect(await outcomeOf(request)).toEqual({ failure: undefined });
  expect([sent.length, events]).toEqual([1, []]);
});
