import { Hono } from 'hono';
import type { Env } from '../Env.ts';
import { mails } from '../mails.ts';
import { Refusal } from './Refusal.ts';
import { jsonBody } from './requestBody.ts';
import { shape } from '../state/shape.ts';

const LOOPBACK_ADDRESS = /^(::1|(::ffff:)?127\..*)$/;
const LOOPBACK_HOST = /^(localhost|127(\.\d+){3}|\[::1\])(:\d+)?$/i;

/** A `Fault`, or without `match` something to do at once. `expireTokens` makes every session renew its token. */
const order = shape.record({ match: shape.optional(shape.text), expireTokens: shape.optional(shape.flag) });

/** Lets tests set faults and read the log of requests. It holds passwords, so only this machine may ask. */
export const faultRoutes = new Hono<Env>()
  .use(async (c, next) => {
    const address = c.env.incoming?.socket.remoteAddress ?? '';
    // The address is not enough: a foreign web page can point its own host name at this machine (DNS rebinding).
    if (!LOOPBACK_ADDRESS.test(address) || !LOOPBACK_HOST.test(c.req.header('host') ?? '')) throw Refusal.forbidden();
    await next();
  })
  .get('/', (c) => {
    const { faults: rules, feed } = c.var.space;
    return c.json({ requests: rules.requests, sockets: feed.listeners.size, mails: mails(c.var.space) });
  })
  .post('/', async (c) => {
    const orders = await jsonBody(c, (body, name) => shape.list(order)([body].flat(), name));
    const { faults: rules, feed, sessions } = c.var.space;
    if (orders.some(({ match, closeSockets }) => closeSockets && !match)) feed.closeSockets();
    if (orders.some(({ expireTokens }) => expireTokens)) sessions.expire();
    rules.add(orders.flatMap(({ match, ...fault }) => (match ? { ...fault, match } : [])));
    return c.json(true);
  })
  .delete('/', (c) => {
    c.var.space.faults.clear();
    return c.json(true);
  });
