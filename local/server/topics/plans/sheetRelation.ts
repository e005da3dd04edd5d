import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../../state/entityPath.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { createItem } from '../../http/resource.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const order = shape.record({ genplanId: shape.text, subplanId: shape.text });

/** The request's `genplanId` and `subplanId` are ids of sheets. The relation is stored under the general sheet. */
const routes = new Hono<Env>().post('/', async (c) => {
  const { genplanId, subplanId, anchor } = await jsonBody(c, order);
  const [general, sub] = [genplanId, subplanId].map((id) => c.var.space.items.get(ObjectType.SHEET, id));
  if (!general || !sub) throw Refusal.missing();
  const relation = { ancestry: entityPath(general), genSheetId: general.id, subSheetId: sub.id, anchor };
  return c.json(createItem(c, entityTypes.get(ObjectType.SHEET_RELATION)!, relation));
});

export const sheetRelation = new Topic({ main: { '/sheet-relation': routes } });
