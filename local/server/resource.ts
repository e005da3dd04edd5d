import { Hono, type Context } from 'hono';
import { applyPatch, type PatchOperation } from './applyPatch.ts';
import { Changes } from './Changes.ts';
import { entityPath } from './entityPath.ts';
import type { Action, EntityType } from './entityTypes.ts';
import type { Env } from './Env.ts';
import type { Server } from './EventFeed.ts';
import type { Item } from './Item.ts';
import { newId } from './newId.ts';
import { Refusal } from './Refusal.ts';
import { selectItems } from './selectItems.ts';
import { sortItems } from './sortItems.ts';

/** A record as the app sends it: with its ancestry, or with the parent's id and type. */
type NewItem = Partial<Item> & { parentId?: string; parentType?: string };

/** The common resource of a type: lists, creation, JSON Patch and archiving. */
export function resource(type: EntityType, server: Server): Hono<Env> {
  return new Hono<Env>()
    .get('/', (c) => c.json(list(c, type)))
    .get('/find', (c) => c.json(list(c, type, true)))
    .post('/', async (c) => c.json(create(c, type, server, await c.req.json())))
    .patch('/', async (c) => {
      const { ids, patch } = await c.req.json<{ ids: string[]; patch: PatchOperation[] }>();
      const items = existing(c, type, 'update', ids);
      const changes = changesOf(c, server);
      const patched = items.map((item) => [item, applyPatch(item, patch)] as const);
      return c.json(patched.map(([item, after]) => changes.update(item, after)));
    })
    .delete('/', async (c) => {
      const items = existing(c, type, 'delete', await c.req.json<string[]>());
      const changes = changesOf(c, server);
      for (const item of items) if (!item.archivedDate) changes.archive(item);
      return c.json(true);
    });
}

export function changesOf(c: Context<Env>, server: Server = 'main'): Changes {
  return new Changes(c.var.space, c.var.rights.userId, server);
}

/** The named items that exist; refuses the whole request when the user may not do this to one of them. */
export function existing(c: Context<Env>, type: EntityType, action: Action, ids: string[]): Item[] {
  const items = ids.flatMap((id) => c.var.space.items.get(type.type, id) ?? []);
  if (!items.every((item) => c.var.rights.can(action, type, item))) throw Refusal.forbidden();
  return items;
}

function list(c: Context<Env>, type: EntityType, byText = false): Item[] {
  const { items } = c.var.space;
  const query = c.req.queries();
  const withArchived = query.includeArchived?.includes('true');
  const visible = selectItems(items.ofType(type.type), query, byText).filter(
    (item) =>
      c.var.rights.can('read', type, item) &&
      (withArchived || ![item, ...items.ancestors(item.ancestry)].some(({ archivedDate }) => archivedDate)),
  );
  const sorted = sortItems(visible, query.sort ?? [], query.withNumericOrdering?.includes('true'));
  const offset = Number(query.offset?.[0] ?? 0);
  return sorted.slice(offset, offset + Number(query.limit?.[0] ?? Infinity));
}

function create(c: Context<Env>, type: EntityType, server: Server, body: NewItem): Item {
  const { parentId, parentType, id = newId(), ...fields } = body;
  // Browsers repeat a request whose connection was lost, so the item may be here already.
  const present = c.var.space.items.get(type.type, id);
  if (present) return existing(c, type, 'read', [present.id])[0]!;

  const parent = parentId ? c.var.space.items.get(parentType ?? '', parentId) : undefined;
  if (parentId && !parent) throw Refusal.missing();
  const ancestry = parent ? entityPath(parent) : (fields.ancestry ?? '/');
  const item = { ...fields, id, type: type.type, ancestry };
  if (!c.var.rights.can('create', type, item)) throw Refusal.forbidden();
  return changesOf(c, server).create(item);
}
