import { Hono } from 'hono';
import type { Env } from '../../Env.ts';
import { Refusal } from '../../http/Refusal.ts';
import { findSampleFile } from '../../sample/findSampleFile.ts';
import { Topic } from '../../Topic.ts';

const COLOURS = ['#37659e', '#5d8f4e', '#a15c38', '#7a4f8f', '#3c8a8a', '#a13f55'];

/** Serves uploaded files. The sample's photos are drawn when they are asked for, its avatars and logos as SVG. */
const routes = new Hono<Env>().get('/*', async (c) => {
  const path = decodeURIComponent(c.req.path.replace(/^\/s\/[^/]+\/storage\//, ''));
  // The app appends the wanted size to an avatar's path.
  const file = c.var.space.files.get(path) ?? c.var.space.files.get(path.replace(/\/\d+$/, ''));
  const sample = file ? undefined : await findSampleFile(path);
  if (sample) return c.body(sample.content, 200, { 'Content-Type': sample.type });
  if (file?.name) c.header('Content-Disposition', `inline; filename*=UTF-8''${encodeURIComponent(file.name)}`);
  const [, caption, size = '400'] = /^(?:avatars|logos)\/([\p{L}\d-]+)(?:\/(\d{1,4}))?$/u.exec(path) ?? [];
  if (!file && !caption) throw Refusal.missing();
  return c.body(file?.content ?? draw(caption!, size), 200, {
    'Content-Type': file ? file.type || 'application/octet-stream' : 'image/svg+xml',
    // An uploaded page must not run scripts in the app's name.
    'Content-Security-Policy': "script-src 'none'",
    'X-Content-Type-Options': 'nosniff',
  });
});

export const storage = new Topic({ open: { '/storage': routes } });

function draw(caption: string, size: string): string {
  const colour = COLOURS[caption.charCodeAt(0) % COLOURS.length];
  const fontSize = Math.min(40, 130 / caption.length);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 100 100">
<rect width="100" height="100" fill="${colour}"/>
<text x="50" y="${50 + fontSize / 3}" font-family="sans-serif" font-size="${fontSize}" text-anchor="middle" fill="#fff">${caption}</text>
</svg>`;
}
