import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskFilterType } from '~/vocabulary/TaskFilterType';
import type { Env } from '../../Env.ts';
import { Refusal } from '../../http/Refusal.ts';
import { listItems } from '../../http/resource.ts';
import { taskType } from '../../taskType.ts';
import { Topic } from '../../Topic.ts';

/** The values that a filter of the task list can take, for the tasks that the other parameters choose. */
const routes = new Hono<Env>().get('/filter/:name', (c) => {
  if (c.req.param('name') !== TaskFilterType.AUTHOR_ORGANIZATION) throw Refusal.missing();
  const { items } = c.var.space;
  const authors = new Set(listItems(c, taskType).map(({ owner }) => owner));
  const organizations = new Set([...authors].map((id) => items.get(ObjectType.USER, String(id))?.organizationId));
  return c.json(items.ofType(ObjectType.ORGANIZATION).filter(({ id }) => organizations.has(id)));
});

export const task = new Topic({ main: { '/task': routes } });
