import { Hono, type Context } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import { envelope } from '../../http/envelope.ts';
import type { Item } from '../../state/Item.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { memoryState } from '../../state/spaceState.ts';
import { Topic } from '../../Topic.ts';

/** Items per chunk: few enough for the app to process them without freezing. */
const CHUNK = 2000;
/** A manifest is kept after its last chunk was sent, because that answer may get lost and be requested again. */
const KEPT_MS = 10 * 60_000;

/** Types that come in lists of their own; all others are structures. */
const LISTS: Readonly<Record<string, string>> = {
  [ObjectType.USER]: 'users',
  [ObjectType.ROLE]: 'roles',
  [ObjectType.PERMISSION]: 'permissions',
  [ObjectType.ASSIGNMENT]: 'assignments',
};

const STRUCTURES = [
  ObjectType.ORGANIZATION,
  ObjectType.PROJECT,
  ObjectType.FOLDER,
  ObjectType.PLAN,
  ObjectType.SHEET,
  ObjectType.SHEET_RELATION,
  ObjectType.CONTRACT,
  ObjectType.JOB_TYPE,
  ObjectType.CATEGORY,
  ObjectType.ANNOTATION,
  ObjectType.BIM_OBJECT,
  ObjectType.MSP_TASK,
  ObjectType.TASK,
  ObjectType.COMMENT,
  ObjectType.ATTACHMENT,
];

const TREE = new Set<string>([ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN]);
/** These types are sent even when archived, because old tasks refer to them. */
const KEPT = new Set<string>([ObjectType.USER, ObjectType.ORGANIZATION, ObjectType.CATEGORY]);

/** By id. Each is a snapshot: the items must not change while an app reads them chunk by chunk. */
const openManifests = memoryState(() => new Map<string, { userId: string; madeAt: number; items: Item[] }>());

/** Everything that the user may see, for the older part of the app: a manifest, and its chunks one after another. */
const routes = new Hono<Env>()
  .get('/manifest/', (c) => {
    const manifests = openManifests(c.var.space);
    const { userId } = c.var.rights;
    const id = newId();
    for (const [old, { madeAt }] of manifests) if (Date.now() - madeAt > KEPT_MS) manifests.delete(old);
    manifests.set(id, { userId, madeAt: Date.now(), items: visibleItems(c) });
    const lastCommandId = c.var.space.feed.visibleTo(userId, 'main').at(-1)?.id;
    return c.json(envelope({ id, firstChunkId: '0', lastCommandId }));
  })
  .get('/manifest/:id/chunk/:chunk', (c) => {
    const made = openManifests(c.var.space).get(c.req.param('id'));
    const start = Number(c.req.param('chunk'));
    if (made?.userId !== c.var.rights.userId || !(start >= 0)) throw Refusal.missing();
    const isLast = start + CHUNK >= made.items.length;
    return c.json(
      envelope({ ...sort(made.items.slice(start, start + CHUNK)), nextChunkId: isLast ? '' : `${start + CHUNK}` }),
    );
  });

export const manifest = new Topic({ older: { '/': routes } });

function visibleItems(c: Context<Env>): Item[] {
  const { items } = c.var.space;
  const readable = [...Object.keys(LISTS), ObjectType.FAVORITE, ...STRUCTURES].flatMap((name) => {
    const type = entityTypes.get(name);
    const isSent = (item: Item) => KEPT.has(name) || !items.isArchived(item);
    return items.ofType(name).filter((item) => isSent(item) && (!type || c.var.rights.can('read', type, item)));
  });
  const above = readable.filter(({ type }) => TREE.has(type)).flatMap(({ ancestry }) => items.ancestors(ancestry));
  const sent = new Set(readable);
  // Ancestors that the user may not read are needed to build the tree. They are sent with their names only.
  const ways = [...new Set(above)].filter((item) => !sent.has(item));
  return [...ways.map(({ id, type, ancestry, name }) => ({ id, type, ancestry, name })), ...readable];
}

function sort(items: Item[]): object {
  const lists: Record<string, Item[]> = { structures: [] };
  const favorites: Record<string, string[]> = {};
  for (const item of items) {
    if (item.type === ObjectType.FAVORITE) (favorites[item.entityType as string] ??= []).push(markedId(item));
    else (lists[LISTS[item.type] ?? 'structures'] ??= []).push(item);
  }
  return { ...lists, favorites };
}

/** A favourite's ancestry ends with the item that it marks. */
function markedId({ ancestry = '' }: Item): string {
  return ancestry.slice(ancestry.lastIndexOf('/') + 1).split(':')[0]!;
}
