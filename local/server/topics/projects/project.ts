import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { copyTree } from '../../state/copyTree.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { changesOf, existingItems } from '../../http/resource.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const { PROJECT, FOLDER, PLAN, SHEET, SHEET_RELATION } = ObjectType;
const projectType = entityTypes.get(PROJECT)!;
const order = shape.record({ ids: shape.texts, withDocuments: shape.optional(shape.flag) });

/** Copies projects, with their subprojects, into the same parent. Only the top of each copy gets an event. */
const routes = new Hono<Env>().post('/copy', async (c) => {
  const { items } = c.var.space;
  const { ids, withDocuments } = await jsonBody(c, order);
  const types = withDocuments ? [PROJECT, FOLDER, PLAN, SHEET, SHEET_RELATION] : [PROJECT];
  const sources = existingItems(c, projectType, 'read', ids);
  if (!sources.every((source) => c.var.rights.can('create', projectType, { ...source, id: '' }))) {
    throw Refusal.forbidden();
  }
  for (const source of sources) {
    const [copy, ...below] = copyTree(items, source, source.ancestry ?? '/', types);
    for (const item of below) items.put(item);
    changesOf(c).create({ ...copy!, name: `${source.name as string} (копия)` }, EventType.COPY);
  }
  return c.json(true);
});

export const project = new Topic({ main: { '/project': routes } });
