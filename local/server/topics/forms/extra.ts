import { Hono, type Context } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import { isReport } from '../../taskType.ts';
import { Topic } from '../../Topic.ts';

const STATES = ['opened', 'completed', 'verified'];

/** The small summaries that lists show beside projects and tasks. */
const routes = new Hono<Env>()
  .get('/project', (c) => {
    const withChildren = c.req.query('includeChild') === 'true';
    const summaries = named(c, ObjectType.PROJECT).map((project) => {
      const isCounted = (item: Item) => withChildren || nearestProject(item) === project.id;
      const tasks = childrenOf(c, project, ObjectType.TASK).filter(isCounted);
      return {
        projectId: project.id,
        hasDocumentation: childrenOf(c, project, ObjectType.PLAN).some(isCounted),
        stateCounter: STATES.map((state) => ({ state, count: tasks.filter((task) => task.state === state).length })),
      };
    });
    return c.json(summaries);
  })
  .get('/task', (c) => {
    const summaries = named(c, ObjectType.TASK).map((task) => {
      const attachments = childrenOf(c, task, ObjectType.ATTACHMENT);
      return {
        taskId: task.id,
        hasImage: attachments.some((item) => !isReport(item) && String(item.contentType).startsWith('image/')),
        hasReport: attachments.some(isReport),
        hasComment: childrenOf(c, task, ObjectType.COMMENT).length > 0,
      };
    });
    return c.json(summaries);
  });

export const extra = new Topic({ main: { '/extra': routes } });

function named(c: Context<Env>, type: string): Item[] {
  const ids = c.req.query('ids')?.split(',') ?? [];
  return ids
    .flatMap((id) => c.var.space.items.get(type, id) ?? [])
    .filter((item) => c.var.rights.has(`${type}:read`, item));
}

function childrenOf(c: Context<Env>, parent: Item, type: string): Item[] {
  const { items } = c.var.space;
  return items.childrenOf(parent, type).filter((item) => !items.isArchived(item));
}

function nearestProject({ ancestry = '' }: Item): string | undefined {
  return ancestry.match(/[^/]+(?=:PROJECT)/g)?.at(-1);
}
