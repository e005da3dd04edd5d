import { Hono } from 'hono';
import type { Env } from '../../Env.ts';
import { entityTypes, type EntityType } from '../../entityTypes.ts';
import type { Server } from '../../state/EventFeed.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { changesOf, existingItems } from '../../http/resource.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const order = shape.record({ ids: shape.texts, type: shape.text });

/** Brings archived items back, or removes them for good. */
function routes(server: Server): Hono<Env> {
  return new Hono<Env>()
    .post('/erase', async (c) => {
      const { ids, type } = await jsonBody(c, order);
      const items = existingItems(c, typeNamed(type), 'delete', ids);
      if (!items.every((item) => c.var.rights.has('trash:erase', item))) throw Refusal.forbidden();
      for (const item of items) changesOf(c, server).erase(item);
      return c.json(true);
    })
    .post('/restore', async (c) => {
      const { ids, type } = await jsonBody(c, order);
      const items = existingItems(c, typeNamed(type), 'restore', ids);
      for (const item of items) if (item.archivedDate) changesOf(c, server).restore(item);
      return c.json(true);
    });
}

export const archive = new Topic({
  main: { '/archive': routes('main') },
  platform: { '/archive': routes('platform') },
});

function typeNamed(name: string): EntityType {
  const type = entityTypes.get(name);
  if (!type) throw Refusal.badRequest('Unsupported object type');
  return type;
}
