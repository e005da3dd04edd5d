import { createMiddleware } from 'hono/factory';
import type { Env } from './Env.ts';
import { HOSTILE_SPACE, makeHostile } from './sample/makeHostile.ts';

/** For answers whose texts don't come from the items of the space. */
export const hostileAnswers = createMiddleware<Env>(async (c, next) => {
  await next();
  const isJson = c.res.headers.get('Content-Type')?.startsWith('application/json');
  if (!isJson || !HOSTILE_SPACE.test(c.req.param('space') ?? '')) return;
  c.res = new Response(JSON.stringify(makeHostile(await c.res.json())), c.res);
});
