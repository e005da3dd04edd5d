import { Hono, type Context } from 'hono';
import { applyPatch, type PatchOperation } from '../state/applyPatch.ts';
import { Changes } from '../state/Changes.ts';
import { entityPath } from '../state/entityPath.ts';
import type { Action, EntityType } from '../entityTypes.ts';
import type { Env } from '../Env.ts';
import type { Server } from '../state/EventFeed.ts';
import type { Item } from '../state/Item.ts';
import { isWithin, type ItemStore } from '../state/ItemStore.ts';
import { newId } from '../state/newId.ts';
import { Refusal } from './Refusal.ts';
import { jsonBody } from './requestBody.ts';
import { type Query, selectItems } from '../state/selectItems.ts';
import { shape } from '../state/shape.ts';
import { shapeList } from '../state/shapeList.ts';

const INVALID_ID = 146;

/** A record as the app sends it: with its ancestry, or with the parent's id and type. */
export type NewItem = Partial<Item> & { parentId?: string; parentType?: string };

const optionalText = shape.optional(shape.text);

/** The fields of a record that the server itself relies on. */
const itemShape = shape.record({
  id: optionalText,
  ancestry: optionalText,
  owner: optionalText,
  parentId: optionalText,
  parentType: optionalText,
});

export const patchBody = shape.record({
  ids: shape.texts,
  patch: shape.list(shape.record({ op: shape.text, path: shape.text, from: optionalText })),
});

/** The common resource of a type: lists, creation, JSON Patch and removal. */
export function resource(type: EntityType, server: Server): Hono<Env> {
  return new Hono<Env>()
    .get('/', (c) => c.json(listItems(c, type)))
    .on('GET', ['/find', '/search'], (c) => c.json(listItems(c, type, true)))
    .post('/', async (c) => c.json(createItem(c, type, await jsonBody(c, shape.record({})), server)))
    .patch('/', async (c) => {
      const { ids, patch } = await jsonBody(c, patchBody);
      return c.json(patchItems(c, type, ids, patch, server));
    })
    .delete('/', async (c) => {
      const items = existingItems(c, type, 'delete', await jsonBody(c, shape.texts));
      const changes = changesOf(c, server);
      for (const item of items) changes.remove(item);
      return c.json(true);
    });
}

export function changesOf(c: Context<Env>, server: Server = 'main'): Changes {
  return new Changes(c.var.space, c.var.rights.userId, server);
}

/** Returns the items with these ids and skips unknown ids. Throws if `action` is forbidden for any of them. */
export function existingItems(c: Context<Env>, type: EntityType, action: Action, ids: string[]): Item[] {
  const items = ids.flatMap((id) => c.var.space.items.get(type.type, id) ?? []);
  if (!items.every((item) => c.var.rights.can(action, type, item))) throw Refusal.forbidden();
  return items;
}

/** The items that fulfil the conditions of a query string, whoever asks. */
export function findItems(items: ItemStore, type: EntityType, query: Query, byText = false): Item[] {
  const special = Object.entries(type.conditions ?? {}).map(([name, test]) => [
    name,
    (item: Item, wanted: string) => test(item, wanted, items),
  ]);
  const withArchive = query.includeArchived?.includes('true');
  const stored = items.ofType(type.type);
  const all = withArchive ? stored.map((item) => items.withArchiveFields(item)) : stored;
  return selectItems(all, query, { byText, special: Object.fromEntries(special) });
}

export function listItems(c: Context<Env>, type: EntityType, byText = false): Item[] {
  const { items } = c.var.space;
  const query = c.req.queries();
  const withArchive = query.includeArchived?.includes('true');
  const found = findItems(items, type, query, byText);
  const isArchivedAt = remember((path) => items.ancestors(path).some(({ archivedDate }) => archivedDate));
  const isShown = (item: Item) => withArchive || !(item.archivedDate || isArchivedAt(item.ancestry ?? '/'));
  const isVisible = (item: Item) => isShown(item) && c.var.rights.can('read', type, item);
  return shapeList(takeFirst(found, unsortedEnd(query), isVisible), query);
}

/** Thousands of items share a few places. */
function remember(read: (path: string) => boolean): (path: string) => boolean {
  const known = new Map<string, boolean>();
  return (path) => {
    if (!known.has(path)) known.set(path, read(path));
    return known.get(path)!;
  };
}

/** A download asks for hundreds of pages, and each needs only the items up to its end. */
function unsortedEnd({ sort, field, offset, limit }: Query): number {
  return sort || field || !(Number(limit?.[0]) > 0) ? Infinity : Number(offset?.[0] ?? 0) + Number(limit![0]);
}

function takeFirst(items: readonly Item[], count: number, test: (item: Item) => boolean): Item[] {
  const taken: Item[] = [];
  for (const item of items) {
    if (taken.length >= count) break;
    if (test(item)) taken.push(item);
  }
  return taken;
}

export function createItem(c: Context<Env>, type: EntityType, body: NewItem, server: Server = 'main'): Item {
  const { items } = c.var.space;
  const { parentType, id = newId(), ...fields } = itemShape(body, type.type);
  const { parentId } = type.isOutsideTree ? {} : fields;
  if (!type.isOutsideTree) delete fields.parentId;
  // Browsers repeat a request whose connection was lost, so the item may be here already.
  const present = items.get(type.type, id);
  if (present) return existingItems(c, type, 'read', [id])[0]!;

  // Ids become parts of paths.
  if (!/^[\w-]+$/.test(id)) throw new Refusal(400, INVALID_ID, 'Invalid object id format');

  const parent = parentId ? items.get(parentType ?? '', parentId) : undefined;
  if (parentId && !parent) throw Refusal.missing();
  const ancestry = parent ? entityPath(parent) : (fields.ancestry ?? '/');
  const item: Item = { ...fields, id, type: type.type, ancestry, owner: c.var.rights.userId };
  if (fields.owner && c.var.rights.has(`${type.type}:assignAuthor`, item)) item.owner = fields.owner;
  if (!items.hasPath(ancestry)) throw Refusal.missing();
  if (!c.var.rights.can('create', type, item)) throw Refusal.forbidden();
  const changes = changesOf(c, server);
  const created = changes.create(type.complete?.(item, undefined, items, c.var.rights.userId) ?? item);
  type.afterwards?.(created, changes, items);
  return created;
}

/** Checks all items before it changes any, so a refusal changes nothing. */
export function patchItems(
  c: Context<Env>,
  type: EntityType,
  ids: string[],
  patch: PatchOperation[],
  server: Server = 'main',
): Item[] {
  const { items } = c.var.space;
  const pairs = existingItems(c, type, 'read', ids).map((before) => {
    const after = { ...applyPatch(before, patch), id: before.id, type: before.type };
    itemShape(after, type.type);
    if (before.ancestry) shape.text(after.ancestry, `${type.type}.ancestry`);
    if (!c.var.rights.canChange(type, before, after)) throw Refusal.forbidden();
    if (after.ancestry !== before.ancestry) checkMove(c, type, before, after);
    return [before, after] as const;
  });
  const changes = changesOf(c, server);
  return pairs.map(([before, after]) => {
    const completed = (patch.length && type.complete?.(after, before, items, c.var.rights.userId)) || after;
    const changed = changes.update(before, completed);
    type.afterwards?.(changed, changes, items);
    return changed;
  });
}

function checkMove(c: Context<Env>, type: EntityType, before: Item, after: Item): void {
  if (!c.var.space.items.hasPath(after.ancestry ?? '/')) throw Refusal.missing();
  if (isWithin(after.ancestry, entityPath(before))) throw Refusal.badRequest('An element cannot be moved into itself');
  if (!c.var.rights.can('create', type, after)) throw Refusal.forbidden();
}
