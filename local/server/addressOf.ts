import type { Context } from 'hono';
import type { Env } from './Env.ts';

/** The address of the space that a request went to, which is also that of its app. */
export function addressOf(c: Context<Env>): string {
  const { origin, pathname } = new URL(c.req.url);
  return origin + pathname.split('/').slice(0, 3).join('/');
}
