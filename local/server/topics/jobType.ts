import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Env } from '../Env.ts';
import { shapeList } from '../shapeList.ts';
import { Topic } from '../Topic.ts';

/** Kinds of work as the accounting system lists them; the same for every contract. */
const routes = new Hono<Env>().on('GET', ['/', '/search'], (c) => {
  const text = c.req.query('text')?.toLowerCase() ?? '';
  const all = c.var.space.items.ofType(ObjectType.JOB_TYPE);
  const found = all.filter(({ name }) => String(name).toLowerCase().includes(text));
  return c.json({ response: shapeList(found, c.req.queries()) });
});

export const jobType = new Topic({ main: { '/1c/jobtype': routes } });
