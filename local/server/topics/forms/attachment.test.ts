import { randomBytes } from 'node:crypto';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { encodePng } from '../../../sheets/encodePng.ts';
import { connect } from '../../http/connect.ts';
import { serveApi } from '../../http/serveApi.ts';
import { idOf } from '../../sample/idOf.ts';

test('an upload makes the attachment; both outlive the process', async () => {
  const data = mkdtempSync(join(tmpdir(), 'site-data-'));
  onTestFinished(() => rmSync(data, { recursive: true }));
  const before = await serveApi({ data });
  const petrov = await connect(`${before.url}/s/main`, 'petrov');
  const form = new FormData();
  form.set('file', new File(['plan'], 'схема.txt', { type: 'text/plain' }));
  const query = `id=abc&originalName=${encodeURIComponent('схема & план.txt')}&parentId=${idOf('task 0')}&parentType=task`;
  const headers = { 'x-auth-token': petrov.token };
  const answer = await fetch(`${before.url}/s/main/nrs/attachment?${query}`, { method: 'PUT', headers, body: form });
  expect(answer.status).toBe(200);
  const again = await fetch(`${before.url}/s/main/nrs/attachment?${query}`, { method: 'PUT', headers, body: form });
  expect(await again.json()).toMatchObject({ error: true, code: 192 });
  await before.close();

  const after = await serveApi({ data });
  onTestFinished(() => after.close());
  const found = await fetch(`${after.url}/s/main/nrs/attachment?ids=abc`, { headers });
  const [attachment] = (await found.json()) as Record<string, string>[];
  expect(attachment).toMatchObject({ originalName: 'схема & план.txt', fileSize: 4, owner: petrov.userId });
  const file = await fetch(`${after.url}/s/main/storage/${attachment!.urlToFile}`);
  expect(await file.text()).toBe('plan');
  expect(file.headers.get('Content-Disposition')).toContain(encodeURIComponent('схема & план.txt'));
});

test('a large photo gets a small one for lists', async () => {
  const server = await serveApi();
  onTestFinished(() => server.close());
  const headers = { 'x-auth-token': (await connect(`${server.url}/s/a`, 'petrov')).token };
  const photo = encodePng(640, 480, randomBytes(640 * 480 * 3));
  const body = new FormData();
  body.set('file', new File([photo], 'photo.png', { type: 'image/png' }));
  const query = `parentId=${idOf('task 0')}&parentType=task`;
  const answer = await fetch(`${server.url}/s/a/nrs/attachment?${query}`, { method: 'PUT', headers, body });
  const { urlToFile, urlToThumbnail } = (await answer.json()) as Record<string, string>;
  const sizes = [urlToFile, urlToThumbnail].map(async (path) => {
    const file = await fetch(`${server.url}/s/a/storage/${path}`);
    return (await file.arrayBuffer()).byteLength;
  });
  const [full, small] = await Promise.all(sizes);
  expect(full).toBe(photo.length);
  expect(small).toBeLessThan(photo.length / 20);
});

test.each([
  ['without the right', 'guest', 'PUT', `?parentId=${idOf('task 0')}&parentType=task`, 403],
  ['to a missing task', 'admin', 'PUT', '?parentId=none&parentType=task', 404],
  ['of a document to a missing place', 'admin', 'POST', '', 404],
])('an upload %s leaves no file', async (_, login, method, query, status) => {
  const data = mkdtempSync(join(tmpdir(), 'site-data-'));
  onTestFinished(() => rmSync(data, { recursive: true }));
  const server = await serveApi({ data });
  const headers = { 'x-auth-token': (await connect(`${server.url}/s/a`, login)).token };
  const body = new FormData();
  body.set('file', new File(['plan'], 'plan.txt'));
  body.set('createDocument', JSON.stringify({ ancestry: '/none:PROJECT' }));
  const answer = await fetch(`${server.url}/s/a/nrs/attachment${query}`, { method, headers, body });
  await server.close();
  expect(answer.status).toBe(status);
  expect(readdirSync(data)).toEqual(['a.json']);
});
