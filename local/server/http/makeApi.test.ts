import { get } from 'node:http';
import { expect, test } from 'vitest';
import { connect } from './connect.ts';
import { makeApi } from './makeApi.ts';
import { idOf } from '../sample/idOf.ts';
import { projects } from '../sample/places.ts';
import { serveForTests } from '../serveForTests.ts';
import { Spaces } from '../state/Spaces.ts';

const server = await serveForTests();
const task = idOf('task 0');
const JSON_TYPE = 'application/json';
const BAD_REQUEST = 127;
const SERVER_ERROR = 105;

const nested = (depth: number) => '{"a":'.repeat(depth) + 1 + '}'.repeat(depth);
const patchOf = (...patch: object[]) => JSON.stringify({ ids: [task], patch });
const commandOf = (data: unknown) => JSON.stringify({ id: 'c1', data });

function formOf(fields: Record<string, string | File>): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.set(name, value);
  return form;
}

/** Sends a body as it is. The older server has status 200 for everything, so `code` is read too. */
async function enter(name: string) {
  const url = `${server.url}/s/${name}`;
  const { token } = await connect(url, 'admin');
  return async (request: string, body?: string | FormData, type = JSON_TYPE) => {
    const [method, path] = request.split(' ');
    const headers = { 'x-auth-token': token, ...(typeof body === 'string' && { 'Content-Type': type }) };
    const answer = await fetch(url + path, { method, headers, body, redirect: 'manual' });
    const code = /"(?:errorC|c)ode\\?":(\d+)/.exec(await answer.text())?.[1];
    return { status: answer.status, code: Number(code) };
  };
}

test('no route fails on a body that is not of its kind', { timeout: 60_000 }, async () => {
  const send = await enter('every-route');
  const requests = makeApi(new Spaces())
    .routes.filter(({ method, path }) => !['GET', 'ALL'].includes(method) && !path.endsWith('/logout'))
    .map(({ method, path }) => `${method} ${path.replace('/s/:space', '').replaceAll(/:[^/]+/g, projects.quay.id)}`)
    // It would expire the token for the requests after it.
    .filter((request) => !request.endsWith('/refresh'));
  expect(requests).toContain('PATCH /nrs/task');
  const bodies: [string | FormData, string?][] = [
    ...['', '{', 'null', '7', '"text"', '{}', '[null]'].map((body): [string] => [body]),
    ['broken', 'multipart/form-data; boundary=x'],
    [formOf({ file: 'text' })],
  ];
  const failed: string[] = [];
  for (const request of new Set(requests)) {
    const answers = await Promise.all(bodies.map((body) => send(request, ...body)));
    if (answers.some(({ status, code }) => status >= 500 || code === SERVER_ERROR)) failed.push(request);
  }
  expect(failed).toEqual([]);
});

const send = await enter('malformed');

test.each<[string, string, (string | FormData)?]>([
  ['a body nested 100,000 deep', 'POST /nrs/category', nested(100_000)],
  ['the same in a form', 'POST /nrs/attachment', formOf({ createDocument: nested(100_000), fileUrl: '"a"' })],
  [
    'the same in a command',
    'POST /rs/commands',
    commandOf({
      eventType: 'CREATE',
      objectType: 'category',
      objectId: 'a',
      changes: [{ field: 'a', value: nested(1e5) }],
    }),
  ],
  ['a list for a record', 'POST /nrs/category', '[1]'],
  ['an ancestry that is no text', 'POST /nrs/folder', '{"ancestry":7}'],
  ['an id that is no text', 'POST /nrs/category', '{"id":7}'],
  ['ids that are no list', 'DELETE /nrs/task', `"${task}"`],
  ['a patch that is no list', 'PATCH /nrs/task', JSON.stringify({ ids: [task], patch: {} })],
  ['an operation without a path', 'PATCH /nrs/task', patchOf({ op: 'remove' })],
  ['a patch that breaks the ancestry', 'PATCH /nrs/task', patchOf({ op: 'replace', path: '/ancestry', value: 7 })],
  ['a password that is no text', 'POST /nrs/login', '{"email":"admin@stroygrad.example","password":{}}'],
  ['users that are no list', 'POST /nrs/permission', '{"userId":"a","userIds":7}'],
  ['a command without data', 'POST /rs/commands', commandOf(null)],
  ['a fault that matches a number', 'POST /faults', '{"match":7}'],
  ['a broken escape in a path', 'GET /storage/%E0%A4%A'],
])('refuses %s as a bad request', async (_, request, body) => {
  expect(await send(request, body)).toEqual({ status: request.includes('/rs/') ? 200 : 400, code: BAD_REQUEST });
  for (const path of ['/faults', '/nrs/category', '/nrs/task']) expect((await send(`GET ${path}`)).status).toBe(200);
});

test.each([
  ['localhost:3000', 200],
  ['127.0.0.1', 200],
  ['[::1]:3000', 200],
  ['attacker.example', 403],
  ['localhost.attacker.example', 403],
  ['127.0.0.1.attacker.example:3000', 403],
])('the log of requests under the host %s: %i', async (host, status) => {
  const answered = await new Promise((resolve) => {
    get(`${server.url}/s/hosts/faults`, { headers: { host } }, (answer) => resolve(answer.resume().statusCode));
  });
  expect(answered).toBe(status);
});
