import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Env } from '../../Env.ts';
import { contractItems } from '../../sample/contracts.ts';
import { shapeList } from '../../state/shapeList.ts';
import { Topic } from '../../Topic.ts';

/** Kinds of work as the accounting system lists them, of the contracts that are named. */
const routes = new Hono<Env>().on('GET', ['/', '/search'], (c) => {
  const text = c.req.query('text')?.toLowerCase() ?? '';
  const contracts = c.req.queries('contracts');
  const found = c.var.space.items
    .ofType(ObjectType.JOB_TYPE)
    .filter(({ contractId }) => !contracts || contracts.includes(contractId as string))
    .filter(({ name }) => String(name).toLowerCase().includes(text));
  return c.json({ response: shapeList(found, c.req.queries()) });
});

export const jobType = new Topic({ main: { '/1c/jobtype': routes }, sample: () => ({ items: contractItems }) });
