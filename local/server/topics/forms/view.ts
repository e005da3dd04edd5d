import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { addressOf } from '../../http/addressOf.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import type { ItemStore } from '../../state/ItemStore.ts';
import { jsonOrText } from '../../http/jsonOrText.ts';
import { matchesFilter } from '../../state/matchesFilter.ts';
import { Refusal } from '../../http/Refusal.ts';
import { acceptanceItems } from '../../sample/acceptances.ts';
import { equipmentItems } from '../../sample/equipment.ts';
import { viewItems, type SampleQuery } from '../../sample/views.ts';
import { shapeList } from '../../state/shapeList.ts';
import { Topic } from '../../Topic.ts';

/** In a query or a filter: the id of the user who asks. */
const ME = '{currentUser}';

const readPath = (item: unknown, path: string): unknown =>
  path.split('.').reduce<unknown>((value, key) => (value as Record<string, unknown> | undefined)?.[key], item);

/** Adds what the view's function could not read for itself: the people of an item, and whole addresses of its files. */
function complete(item: Item, { people = {}, files = {} }: SampleQuery, items: ItemStore, storage: string): Item {
  const usersAt = (path: string) =>
    [(readPath(item, path) as string | string[] | undefined) ?? []]
      .flat()
      .flatMap((id) => items.get(ObjectType.USER, id) ?? []);
  const withPeople = Object.entries(people).map(([field, path]) => [
    field,
    usersAt(path).map(({ id, name, position, avatar }) => ({ id, name, position, avatar })),
  ]);
  const withFiles = Object.entries(files).map(([field, path]) => {
    const file = readPath(item, path) as string | undefined;
    return [field, file && `${storage}/${encodeURI(file)}`];
  });
  return { ...item, ...Object.fromEntries([...withPeople, ...withFiles]) };
}

/** Runs the query that a view has stored, narrowed by the filters of the screen. */
const routes = new Hono<Env>().get('/execute', (c) => {
  const { space, rights } = c.var;
  const { id = '', filters = '{}', offset, limit } = c.req.query();
  const view = space.items.get(ObjectType.VIEW, id);
  if (!view) throw Refusal.missing();
  const query = view.query as SampleQuery;
  const type = entityTypes.get(query.type)!;
  const wanted = [query.where ?? {}, jsonOrText(filters)].map(
    (each) => JSON.parse(JSON.stringify(each).replaceAll(ME, rights.userId)) as unknown,
  );
  const found = space.items
    .ofType(query.type)
    .filter((item) => rights.can('read', type, item))
    .filter((item) => wanted.every((each) => matchesFilter({ ...item, ids: item.id }, each)));
  const page = shapeList(found, { sort: query.sort ?? [], offset: [offset ?? '0'], limit: [limit ?? '0'] });
  return c.json(page.map((item) => complete(item, query, space.items, `${addressOf(c)}/storage`)));
});

export const view = new Topic({
  platform: { '/query': routes },
  sample: () => ({ items: [...viewItems, ...acceptanceItems, ...equipmentItems] }),
});
