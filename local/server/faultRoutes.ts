import { Hono } from 'hono';
import type { Env } from './Env.ts';
import type { Fault } from './Faults.ts';
import { mails } from './mails.ts';
import { Refusal } from './Refusal.ts';

interface Order extends Partial<Fault> {
  /** Every session has to renew its token. */
  expireTokens?: true;
}

/** How tests spoil answers and see what reached the server, tokens and passwords included: only from this machine. */
export const faultRoutes = new Hono<Env>()
  .use(async (c, next) => {
    const address = c.env.incoming?.socket.remoteAddress ?? '';
    if (!/^(::1|(::ffff:)?127\..*|)$/.test(address)) throw Refusal.forbidden();
    await next();
  })
  .get('/', (c) => {
    const { faults: rules, feed } = c.var.space;
    return c.json({ requests: rules.requests, sockets: feed.listeners.size, mails: mails(c.var.space) });
  })
  .post('/', async (c) => {
    const orders = [await c.req.json<Order | Order[]>()].flat();
    const { faults: rules, feed, sessions } = c.var.space;
    // Without a request to wait for, these happen at once.
    if (orders.some(({ match, closeSockets }) => closeSockets && !match)) feed.closeSockets();
    if (orders.some(({ expireTokens }) => expireTokens)) sessions.expire();
    rules.add(orders.filter((order): order is Fault => Boolean(order.match)));
    return c.json(true);
  })
  .delete('/', (c) => {
    c.var.space.faults.clear();
    return c.json(true);
  });
