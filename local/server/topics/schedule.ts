import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../entityPath.ts';
import type { Env } from '../Env.ts';
import { newId } from '../newId.ts';
import { Refusal } from '../Refusal.ts';
import { uploadedFile } from '../requestBody.ts';
import { changesOf } from '../resource.ts';
import { Topic } from '../Topic.ts';

const TASK = /<Task>.*?<\/Task>/gs;
const NAME_OF_STAGE = /<Name>([^<]+)<\/Name>.*<OutlineLevel>1</s;

/** Makes a project of each stage of an MS Project schedule; one that is not XML counts as a single stage. */
const routes = new Hono<Env>().post('/:projectId', async (c) => {
  const project = c.var.space.items.get(ObjectType.PROJECT, c.req.param('projectId'));
  if (!project) throw Refusal.missing();
  if (!c.var.rights.has('project:import', project)) throw Refusal.forbidden();
  const file = await uploadedFile(c);
  const tasks = new TextDecoder().decode(file.content).match(TASK) ?? [];
  const stages = tasks.flatMap((task) => NAME_OF_STAGE.exec(task)?.[1] ?? []);
  for (const name of stages.length ? stages : [file.name.replace(/\.\w+$/, '')]) {
    const item = { id: newId(), type: ObjectType.PROJECT, ancestry: entityPath(project), name };
    changesOf(c).create(item, EventType.IMPORT);
  }
  return c.json(true);
});

export const schedule = new Topic({ main: { '/msproject/file': routes, '/xml-project': routes } });
