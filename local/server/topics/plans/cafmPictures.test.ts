import { expect, test } from 'vitest';
import { serveForTests } from '../../serveForTests.ts';

const server = await serveForTests();
const PNG = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

test('a picture of a drawing can be seen after it was sent; anything else is refused', async () => {
  const space = `${server.url}/s/cafm-pictures`;
  const send = (query: string, data: string) => {
    const body = new FormData();
    body.append('data', data);
    return fetch(`${space}/cafm/pictures?${query}`, { method: 'POST', body });
  };
  const { path } = (await (await send('id=42&reportID=7', PNG)).json()) as { path: string };
  const picture = await fetch(`${space}/storage/${path}`);
  expect(picture.headers.get('content-type')).toBe('image/png');
  expect(Buffer.from(await picture.arrayBuffer()).toString('base64')).toBe(PNG);
  const refused = await Promise.all([send('id=42', ''), send('id=42', btoa('text')), send('reportID=7', PNG)]);
  expect(refused.map(({ status }) => status)).toEqual([400, 400, 400]);
});
