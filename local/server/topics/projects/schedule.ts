import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../../state/entityPath.ts';
import type { Env } from '../../Env.ts';
import { envelope } from '../../http/envelope.ts';
import type { Item } from '../../state/Item.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { type Upload, uploadedFile } from '../../http/requestBody.ts';
import { changesOf } from '../../http/resource.ts';
import { decodeText } from '../../decodeText.ts';
import { readSchedule, type ScheduleLine } from '../../readSchedule.ts';
import { idOf } from '../../sample/idOf.ts';
import { users } from '../../sample/people.ts';
import { projects } from '../../sample/places.ts';
import { scheduleComments, scheduleTasks } from '../../sample/schedules.ts';
import { Topic } from '../../Topic.ts';

/** Makes a project of each stage of an MS Project schedule. The stage's lines stand below it. */
const importing = (read: (file: Upload) => ScheduleLine[]): Hono<Env> =>
  new Hono<Env>().post('/:projectId', async (c) => {
    const { items } = c.var.space;
    const project = items.get(ObjectType.PROJECT, c.req.param('projectId'));
    if (!project) throw Refusal.missing();
    if (!c.var.rights.has('project:import', project)) throw Refusal.forbidden();
    const stages: Item[] = [];
    /** The item of each level above the current line. */
    const above: Item[] = [];
    for (const { level, name, ...fields } of read(await uploadedFile(c))) {
      if (level === 1) {
        above[0] = { id: newId(), type: ObjectType.PROJECT, ancestry: entityPath(project), name };
        stages.push(above[0]);
      }
      above[level] = {
        id: newId(),
        type: ObjectType.MSP_TASK,
        ancestry: entityPath(above[level - 1]!),
        name,
        ...fields,
      };
      items.put({ ...above[level], owner: c.var.rights.userId, modifiedDate: Date.now() });
    }
    // An app that hears of a stage reads what is below it.
    for (const stage of stages) changesOf(c).create(stage, EventType.IMPORT);
    return c.json(true);
  });

/** Nothing here reads the binary format of MS Project, so such a schedule has one line. */
const toSingleLine = ({ name }: Upload): ScheduleLine[] => [
  { level: 1, name: name.replace(/\.\w+$/, ''), outlinePosition: '1', percentComplete: 0 },
];

/** Long enough to see that a change is on this server, but not in MS Project. */
const SYNCHRONISING_MS = 1500;

/** Hands a schedule over to MS Project. The answer comes first, the date of the hand-over a moment later. */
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
  main: {
    '/msproject/file': importing(toSingleLine),
    '/xml-project': importing(({ content }) => readSchedule(decodeText(content))),
  },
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
