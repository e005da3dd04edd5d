import { Hono } from 'hono';
import type { Env } from '../../Env.ts';
import { Refusal } from '../../http/Refusal.ts';
import { formBody } from '../../http/requestBody.ts';
import { Topic } from '../../Topic.ts';

const PNG_START = '\u0089PNG';

/**
 * Stands for the server of a page that embeds the viewer of buildings. It keeps the pictures of drawings that the
 * viewer sends, and answers with the path below "/storage/".
 */
const routes = new Hono<Env>().post('/', async (c) => {
  const { id, reportID = 'picture' } = c.req.query();
  const data = (await formBody(c)).get('data');
  const content = new Uint8Array(Buffer.from(typeof data === 'string' ? data : '', 'base64'));
  if (!id || String.fromCharCode(...content.subarray(0, 4)) !== PNG_START) throw Refusal.badRequest();
  const path = `cafm/${id}/${reportID}.png`;
  c.var.space.files.put(path, { content, type: 'image/png' });
  return c.json({ path });
});

export const cafmPictures = new Topic({ open: { '/cafm/pictures': routes } });
