import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../../state/entityPath.ts';
import type { Env } from '../../Env.ts';
import { envelope } from '../../http/envelope.ts';
import type { Item } from '../../state/Item.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { uploadedFile } from '../../http/requestBody.ts';
import { changesOf } from '../../http/resource.ts';
import { idOf } from '../../sample/idOf.ts';
import { users } from '../../sample/people.ts';
import { projects } from '../../sample/places.ts';
import { scheduleComments, scheduleTasks } from '../../sample/schedules.ts';
import { Topic } from '../../Topic.ts';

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

/** Long enough to see that a change is on this server, but not in MS Project. */
const SYNCHRONISING_MS = 1500;

/** Hands a project's schedule over to MS Project. The answer comes first, and the date of the hand-over a moment later. */
const synchronising = new Hono<Env>().post('/project/:id/synchronize', (c) => {
  const { items } = c.var.space;
  const found = items.get(ObjectType.PROJECT, c.req.param('id'));
  if (!found) throw Refusal.missing();
  if (!c.var.rights.has('mspTask:update', found)) throw Refusal.forbidden();
  const changes = changesOf(c);
  setTimeout(() => {
    const project = items.get(ObjectType.PROJECT, found.id);
    if (project) changes.update(project, { ...project, pushedDate: Date.now() });
  }, SYNCHRONISING_MS).unref();
  return c.json(envelope(true));
});

const [, , petrov] = users.map(({ id }) => id);

/** The foreman edits the schedules of one house, and only reads that of the car park. */
const grant = (project: Item, ...policy: string[]): Item => ({
  id: idOf(`schedule permission ${project.id}`),
  type: ObjectType.PERMISSION,
  userId: petrov,
  path: entityPath(project),
  policy,
});

export const schedule = new Topic({
  main: { '/msproject/file': routes, '/xml-project': routes },
  older: { '/msproject-server': synchronising },
  sample: () => ({
    items: [
      ...scheduleTasks,
      ...scheduleComments,
      grant(projects.house1, 'mspTask:read', 'mspTask:update'),
      grant(projects.parking, 'mspTask:read'),
    ],
  }),
});
