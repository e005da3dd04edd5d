import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { connect } from '../connect.ts';
import { serveApi } from '../serveApi.ts';
import { idOf } from '../sample/idOf.ts';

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
  await before.close();

  const after = await serveApi({ data });
  onTestFinished(() => after.close());
  const found = await fetch(`${after.url}/s/main/nrs/attachment?ids=abc`, { headers });
  const [attachment] = (await found.json()) as Record<string, string>[];
  expect(attachment).toMatchObject({ originalName: 'схема & план.txt', fileSize: 4, owner: petrov.userId });
  const file = await fetch(`${after.url}/s/main/storage/${attachment!.urlToFile}`);
  expect(await file.text()).toBe('plan');
});
