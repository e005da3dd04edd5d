import { Hono, type Context } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../../state/entityPath.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import { envelope } from '../../http/envelope.ts';
import type { Item } from '../../state/Item.ts';
import { isWithin } from '../../state/ItemStore.ts';
import { Refusal } from '../../http/Refusal.ts';
import { Topic } from '../../Topic.ts';

/** Reads the archive for the older part of the app: a whole type, one item, or what lies below an item. */
const routes = new Hono<Env>()
  .get('/type/:type', (c) => c.json(envelope(archived(c, [c.req.param('type')], () => true))))
  .get('/get/:type/:id', (c) => {
    const [item] = archived(c, [c.req.param('type')], ({ id }) => id === c.req.param('id'));
    return c.json(envelope(item ?? null));
  })
  .get('/:type/:id', (c) => {
    const parent = c.var.space.items.get(c.req.param('type'), c.req.param('id'));
    if (!parent) throw Refusal.missing();
    const path = entityPath(parent);
    const { byType, recursive } = c.req.query();
    const isBelow = ({ ancestry }: Item) => (recursive === 'true' ? isWithin(ancestry, path) : ancestry === path);
    return c.json(envelope(archived(c, byType ? [byType] : [...entityTypes.keys()], isBelow)));
  });

export const olderArchive = new Topic({ older: { '/archive': routes } });

/** Unlike the newer endpoints, these send the initiator as a whole user. */
function archived(
  { var: { space, rights } }: Context<Env>,
  names: string[],
  isWanted: (item: Item) => boolean,
): object[] {
  const { items } = space;
  return names.flatMap((name) => {
    const type = entityTypes.get(name);
    const wanted = items.ofType(name).filter((item) => isWanted(item) && type && rights.can('read', type, item));
    return wanted.flatMap((item) => {
      const marked = items.withArchiveFields(item);
      if (!marked.archivedDate) return [];
      return { ...marked, archiveInitiator: items.get(ObjectType.USER, marked.archiveInitiator as string) };
    });
  });
}
