import { Hono } from 'hono';
import type { Env } from '../Env.ts';
import { toWire, type Server } from '../EventFeed.ts';
import { selectItems } from '../selectItems.ts';
import type { Item } from '../Item.ts';

/** The stored events: the newest ones as a list, missed ones over the websocket. */
export function eventHistory(server: Server): Hono<Env> {
  return new Hono<Env>()
    .get('/synchronization', (c) => {
      const { lastId = '', appInstanceId = '' } = c.req.query();
      c.var.space.feed.replay(server, c.var.rights.userId, appInstanceId, lastId);
      return c.json(true);
    })
    .post('/broken', (c) => c.json(true))
    .get('/', (c) => {
      const events = c.var.space.feed.visibleTo(c.var.rights.userId, server).map(toWire);
      const found = selectItems(events as unknown as Item[], c.req.queries());
      if (c.req.query('sort')?.endsWith(':cba')) found.reverse();
      const offset = Number(c.req.query('offset') ?? 0);
      return c.json(found.slice(offset, offset + Number(c.req.query('limit') ?? Infinity)));
    });
}
