import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Env } from '../Env.ts';
import type { Item } from '../Item.ts';
import { Refusal } from '../Refusal.ts';
import { samplePdf } from '../sample/samplePdf.ts';
import { memoryState } from '../spaceState.ts';
import { Topic } from '../Topic.ts';

const plansByToken = memoryState(() => new Map<string, Item>());

/** The download itself carries no session, so the app first asks for a token that grants it. */
const tokenRoutes = new Hono<Env>().get('/', (c) => {
  const { type, ids = '' } = c.req.query();
  const { space, rights } = c.var;
  if (type !== ObjectType.PLAN) throw Refusal.badRequest('Unsupported object type');
  const plan = space.items.get(type, ids);
  if (!plan) throw Refusal.missing();
  if (!rights.has('plan:download', plan)) throw Refusal.forbidden();
  const token = randomUUID();
  plansByToken(space).set(token, plan);
  return c.json({ token });
});

const fileRoutes = new Hono<Env>().get('/:token', (c) => {
  const { files } = c.var.space;
  const plan = plansByToken(c.var.space).get(c.req.param('token'));
  if (!plan) throw Refusal.missing();
  const file = typeof plan.source === 'string' ? files.get(plan.source) : undefined;
  const name = file ? String(plan.originalFileName) : `${String(plan.name)}.pdf`;
  return c.body(file?.content ?? samplePdf, 200, {
    'Content-Type': 'application/octet-stream',
    'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(name)}`,
  });
});

export const download = new Topic({ main: { '/download': tokenRoutes }, open: { '/nrs/download': fileRoutes } });
