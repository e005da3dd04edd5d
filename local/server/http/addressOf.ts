import type { Context } from 'hono';
import type { Env } from '../Env.ts';

/** The base URL of the request's space. The app is served there too. */
export function addressOf(c: Context<Env>): string {
  const { origin, pathname } = new URL(c.req.url);
  return origin + pathname.split('/').slice(0, 3).join('/');
}
