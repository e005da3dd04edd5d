import { Hono } from 'hono';
import type { Env } from '../Env.ts';
import { Refusal } from '../Refusal.ts';

const COLOURS = ['#37659e', '#5d8f4e', '#a15c38', '#7a4f8f', '#3c8a8a', '#a13f55'];

/** Logos and avatars are drawn on request. */
export const storage = new Hono<Env>().get('/:folder{avatars|logos}/:name/:size?', (c) => {
  const name = c.req.param('name').replace(/\.svg$/, '');
  const size = Number(c.req.param('size') ?? 100);
  if (!/^[\wа-яё-]+$/i.test(name) || !(size > 0)) throw Refusal.missing();
  const colour = COLOURS[(name.length + name.charCodeAt(0)) % COLOURS.length];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 100 100">
<rect width="100" height="100" fill="${colour}"/>
<text x="50" y="66" font-family="sans-serif" font-size="46" text-anchor="middle" fill="#fff">${name[0]!.toUpperCase()}</text>
</svg>`;
  return c.body(svg, 200, { 'Content-Type': 'image/svg+xml' });
});
