import { createMiddleware } from 'hono/factory';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { Context } from 'hono';
import type { Env } from '../Env.ts';
import type { Fault, LoggedRequest } from './Faults.ts';
import { jsonOrText } from './jsonOrText.ts';
import { lag } from './lag.ts';
import { Refusal } from './Refusal.ts';
import { refuse } from './refuse.ts';
import { formBody } from './requestBody.ts';

const LOGGED_HEADERS = ['x-auth-token', 'x-app-instance-id', 'content-type', 'fmt', 'psec', 'authorization'];

/** Logs each request and applies the fault that matches it. */
export const withFaults = createMiddleware<Env>(async (c, next) => {
  const { faults, feed } = c.var.space;
  const request = await describe(c);
  await lag();
  faults.log(request);
  const address = request.path + new URL(c.req.url).search;
  const fault = faults.take(request.method, address);

  if (fault?.closeSockets) feed.closeSockets();
  if (fault?.drop === true) return dropConnection(c);
  if (fault?.refuse) c.res = refuse(Refusal.withCode(fault.refuse), c);
  else if (fault?.status) c.res = answerOf(fault);
  else await next();
  request.status = c.res.status;
  await lag();

  if (fault?.drop === 'answer') return cutAnswer(c);
  if (fault?.delay) await new Promise((resolve) => setTimeout(resolve, fault.delay));
  await faults.awaitTurn(fault, request.method, address);
  return undefined;
});

function answerOf({ status, body }: Fault): Response {
  if (body !== undefined && typeof body !== 'string') return Response.json(body, { status });
  return new Response(body, { status });
}

/** Without a byte of an answer the browser repeats the request by itself, and the app sees no failure. */
function cutAnswer(c: Context<Env>): Response {
  c.env.incoming?.socket.end('HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n');
  return RESPONSE_ALREADY_SENT;
}

function dropConnection(c: Context<Env>): Response {
  c.env.incoming?.socket.destroy();
  return RESPONSE_ALREADY_SENT;
}

async function describe(c: Context<Env>): Promise<LoggedRequest> {
  const headers = LOGGED_HEADERS.flatMap((name) => (c.req.header(name) ? [[name, c.req.header(name)]] : []));
  return {
    method: c.req.method,
    path: c.req.path.replace(/^\/s\/[^/]+/, ''),
    query: c.req.queries(),
    headers: Object.fromEntries(headers),
    body: await readBody(c),
  };
}

async function readBody(c: Context<Env>): Promise<unknown> {
  if (c.req.header('content-type')?.startsWith('multipart/')) {
    const fields = [...(await formBody(c))];
    return Object.fromEntries(
      fields.map(([name, value]) => [name, typeof value === 'string' ? value : fileFacts(value)]),
    );
  }
  const text = await c.req.text();
  return text ? jsonOrText(text) : undefined;
}

const fileFacts = ({ name, size, type }: File) => ({ name, size, type });
