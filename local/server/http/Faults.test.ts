import { beforeEach, expect, test } from 'vitest';
import { connect, type Connection } from './connect.ts';
import type { Fault, LoggedRequest } from './Faults.ts';
import { serveForTests } from '../serveForTests.ts';

const server = await serveForTests();
let admin: Connection;
let count = 0;

beforeEach(async () => {
  admin = await connect(`${server.url}/s/faults-${count++}`, 'admin');
});

const spoil = (...faults: Fault[]) => admin.send('POST', '/faults', faults);

test.each<[string, Omit<Fault, 'match'>, string, number, unknown]>([
  ['a token error', { refuse: 214 }, '/nrs/project', 401, { status: 401, message: '{"code":214}' }],
  ['no access', { refuse: 129 }, '/nrs/project', 403, { status: 403, message: 'The user has no access' }],
  [
    'a refusal',
    { refuse: 154 },
    '/platform/forms',
    400,
    { status: 400, message: '{"errorCode":154,"message":"Refused"}' },
  ],
  ['the older envelope', { refuse: 154 }, '/rs/commands', 200, { code: 154, message: 'Refused', response: null }],
  ['any body', { status: 200, body: { code: 105, message: 'no' } }, '/nrs/task', 200, { code: 105, message: 'no' }],
  ['an empty answer', { status: 500 }, '/nrs/task', 500, ''],
])('answers the second request with %s', async (_, fault, path, status, body) => {
  await spoil({ match: `GET ${path}`, nth: 2, ...fault });
  const answers = [await admin.send('GET', path), await admin.send('GET', path), await admin.send('GET', path)];
  expect(answers[1]!.status).toBe(status);
  expect(answers[1]!.body).toEqual(typeof body === 'object' ? expect.objectContaining(body as object) : body);
  for (const index of [0, 2]) expect(answers[index], 'the others stay').not.toEqual(answers[1]);
});

test('a lost answer leaves the work done, a lost request does not', async () => {
  await spoil({ match: 'POST /nrs/folder', nth: 1, drop: true }, { match: 'POST /nrs/folder', nth: 2, drop: 'answer' });
  for (const name of ['lost', 'kept']) await admin.send('POST', '/nrs/folder', { name }).catch(() => {});
  expect(await admin.read('/folder?name=lost,kept')).toMatchObject([{ name: 'kept' }]);
});

test('a held answer comes after the next one and tells the state of its own time', async () => {
  await spoil({ match: 'GET /nrs/category*', nth: 1, hold: true });
  const order: unknown[] = [];
  const first = admin.read('/category?name=new').then((list) => order.push(list.length));
  await admin.send('POST', '/nrs/category', { name: 'new' });
  await admin.read('/category?name=new').then((list) => order.push(list.length));
  await first;
  expect(order).toEqual([1, 0]);
});

test('a pattern with a line break matches nothing', async () => {
  await spoil({ match: '/nrs/\ntask', status: 502 });
  expect((await admin.send('GET', '/nrs/task')).status).toBe(200);
});

test('tells what reached the server', async () => {
  await admin.send('PATCH', '/nrs/user?a=1', { ids: [], patch: [] });
  const { requests } = (await admin.send('GET', '/faults')).body as { requests: LoggedRequest[] };
  expect(requests.at(-1)).toMatchObject({
    method: 'PATCH',
    path: '/nrs/user',
    query: { a: ['1'] },
    headers: { 'x-auth-token': admin.token, 'x-app-instance-id': 'admin' },
    body: { ids: [], patch: [] },
    status: 200,
  });
});
