import { Hono } from 'hono';
import type { Env } from '../Env.ts';
import type { Server } from '../state/EventFeed.ts';
import { selectItems } from '../state/selectItems.ts';
import { shapeList } from '../state/shapeList.ts';
import { Topic } from '../Topic.ts';

/** Lists the stored events, and resends missed ones over the websocket. */
function routes(server: Server): Hono<Env> {
  return new Hono<Env>()
    .get('/synchronization', (c) => {
      const { lastId = '', appInstanceId = '' } = c.req.query();
      c.var.space.feed.replay(server, c.var.rights.userId, appInstanceId, lastId);
      return c.json(true);
    })
    .post('/broken', (c) => c.json(true))
    .get(server === 'platform' ? '/event' : '/', (c) => {
      const query = c.req.queries();
      const events = c.var.space.feed.visibleTo(c.var.rights.userId, server);
      // By the date alone, the platform server sorts the newest event first.
      if (server === 'platform' && query.sort?.[0] === 'createDate') {
        events.reverse();
        query.sort = [];
      }
      return c.json(shapeList(selectItems(events, query), query));
    });
}

export const event = new Topic({
  main: { '/event': routes('main') },
  platform: { '/eventstorage': routes('platform') },
});
