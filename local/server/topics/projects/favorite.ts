import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../../state/entityPath.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import { envelope } from '../../http/envelope.ts';
import type { Item } from '../../state/Item.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { changesOf, createItem } from '../../http/resource.ts';
import { idOf } from '../../sample/idOf.ts';
import { users } from '../../sample/people.ts';
import { places, projects } from '../../sample/places.ts';
import { tasks } from '../../sample/tasks.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const ALREADY_FAVORITE = 167;

const [admin, orlova, , clarke] = users.map(({ id }) => id);
const [crack, door] = tasks.filter(({ type }) => type === ObjectType.TASK);

/** Favourites are made and removed by the path of the marked element, not by an id of their own. */
const routes = new Hono<Env>()
  .post('/', async (c) => {
    const { ancestry } = await jsonBody(c, shape.record({ ancestry: shape.text }));
    const marked = c.var.space.items.ancestors(ancestry).at(-1);
    if (!marked) throw Refusal.missing();
    if (favoritesOf(c.var, ancestry).length)
      throw new Refusal(400, ALREADY_FAVORITE, 'Entity already exists in favorite');
    return c.json(createItem(c, entityTypes.get(ObjectType.FAVORITE)!, { ancestry, entityType: marked.type }));
  })
  .delete('/', async (c) => {
    for (const path of await jsonBody(c, shape.texts)) {
      for (const item of favoritesOf(c.var, path)) changesOf(c).remove(item);
    }
    return c.json(true);
  });

/** The older endpoints name the marked element by its type and id. */
const olderRoutes = new Hono<Env>().on(['POST', 'DELETE'], '/:kind/:id', (c) => {
  const marked = c.var.space.items.get(c.req.param('kind'), c.req.param('id'));
  const type = marked && entityTypes.get(marked.type);
  if (!marked || !type || !c.var.rights.can('read', type, marked)) throw Refusal.missing();
  const ancestry = entityPath(marked);
  const marks = favoritesOf(c.var, ancestry);
  if (c.req.method === 'DELETE') for (const mark of marks) changesOf(c).remove(mark);
  else if (!marks.length) createItem(c, entityTypes.get(ObjectType.FAVORITE)!, { ancestry, entityType: marked.type });
  return c.json(envelope(null));
});

export const favorite = new Topic({
  main: { '/favorite': routes },
  older: { '/favorite': olderRoutes },
  sample: () => ({
    items: [
      ...[projects.sectionA, projects.riverside, findPlan('План 1 этажа'), crack!].map(markedBy(orlova)),
      ...[projects.riverside, projects.towerA, findPlan('Lighting, floor 3'), door!].map(markedBy(admin)),
      markedBy(clarke)(projects.towerA),
    ],
  }),
});

function favoritesOf({ space, rights }: Env['Variables'], path: string) {
  return space.items
    .ofType(ObjectType.FAVORITE)
    .filter((item) => item.ancestry === path && item.owner === rights.userId);
}

const findPlan = (name: string) => places.find((item) => item.type === ObjectType.PLAN && item.name === name)!;

const markedBy =
  (owner: string | undefined) =>
  (marked: Item): Item => ({
    id: idOf(`favorite ${owner} ${marked.id}`),
    type: ObjectType.FAVORITE,
    ancestry: entityPath(marked),
    entityType: marked.type,
    owner,
  });
