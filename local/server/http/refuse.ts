import type { Context } from 'hono';
import type { Env } from '../Env.ts';
import { Refusal } from './Refusal.ts';

/** The answer to a failed request, in the form of the server that was asked. */
export function refuse(error: Error, c: Context<Env>): Response {
  const refusal = toRefusal(error);
  if (/^\/s\/[^/]+\/rs\//.test(c.req.path)) return c.json(refusal.toEnvelope());
  return c.json(refusal.toBody(), refusal.status);
}

function toRefusal(error: Error): Refusal {
  if (error instanceof Refusal) return error;
  if (error instanceof URIError) return Refusal.badRequest();
  console.error(error);
  return new Refusal(500, 105, 'Server error');
}
