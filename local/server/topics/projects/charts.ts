import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { html } from 'hono/html';
import { ObjectType } from '~/vocabulary/ObjectType';
import { addressOf } from '../../http/addressOf.ts';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import type { ItemStore } from '../../state/ItemStore.ts';
import { Refusal } from '../../http/Refusal.ts';
import { Rights } from '../../Rights.ts';
import { memoryState } from '../../state/spaceState.ts';
import { Topic } from '../../Topic.ts';

interface Chart {
  title: string;
  folderId?: number;
  folderTitle?: string;
  /** The names of the bars in which a task counts. */
  barsOf: (task: Item, items: ItemStore) => (string | undefined)[];
}

const quality = { folderId: 12, folderTitle: 'Строительный контроль' };
const contractors = { folderId: 3, folderTitle: 'Contractors' };
const STATES: Readonly<Record<string, string>> = { opened: 'Открыто', completed: 'Устранено', verified: 'Закрыто' };

const idsOf = (value: unknown) => [value ?? []].flat() as string[];
const namesOf = (items: ItemStore, type: string, ids: unknown) =>
  idsOf(ids).map((id) => items.get(type, id)?.name as string | undefined);
const usersOf = (items: ItemStore, ids: unknown) => idsOf(ids).flatMap((id) => items.get(ObjectType.USER, id) ?? []);
const isOverdue = ({ state, dueDate }: Item) => state === 'opened' && Number(dueDate || Infinity) < Date.now();

const charts: Chart[] = [
  { title: 'Замечания по состоянию', barsOf: ({ state }) => [STATES[String(state)]] },
  {
    ...quality,
    title: 'Замечания по видам работ',
    barsOf: ({ categoryIds }, items) => namesOf(items, ObjectType.CATEGORY, categoryIds),
  },
  { ...quality, title: 'Просроченные замечания', barsOf: (task) => [isOverdue(task) ? 'Просрочено' : 'В срок'] },
  {
    ...contractors,
    title: 'Issues by contractor',
    barsOf: ({ assignUsers }, items) => usersOf(items, assignUsers).map(({ organization }) => String(organization)),
  },
  {
    ...contractors,
    title: 'Issues by person',
    barsOf: ({ assignUsers }, items) => usersOf(items, assignUsers).map(({ name }) => String(name)),
  },
  { title: 'Issues by author', barsOf: ({ owner }, items) => namesOf(items, ObjectType.USER, owner) },
];

const ROW_HEIGHT = 52;
/** In percent of the picture's width; the number stands behind the bar. */
const LONGEST_BAR = 85;

/** Its texts keep their size in a narrow window. */
const draw = (title: string, project: string, bars: readonly (readonly [name: string, count: number])[]) => {
  const most = Math.max(1, ...bars.map(([, count]) => count));
  const rows = bars.map(([name, count], index) => {
    const y = index * ROW_HEIGHT;
    const width = `${(count / most) * LONGEST_BAR}%`;
    return html`<text x="0" y="${y + 14}">${name}</text>
      <rect x="0" y="${y + 22}" width="${width}" height="20" rx="3" fill="#2f5d8a" />
      <text class="count" x="${width}" dx="8" y="${y + 37}">${count}</text>`;
  });
  return html`<!doctype html>
    <meta name="viewport" content="width=device-width" />
    <title>${title}</title>
    <style>
      body {
        display: flex;
        margin: 0;
        color: #23282f;
        font: 14px/20px sans-serif;
      }
      .sidemenu {
        min-height: 100vh;
        padding: 16px;
        background: #23282f;
        color: #fff;
      }
      main {
        flex: 1;
        max-width: 800px;
        padding: 16px 24px;
      }
    </style>
    <nav class="sidemenu">Chart server</nav>
    <main>
      <h1 style="font-size: 20px">${title}</h1>
      <p>${project}</p>
      <svg width="100%" height="${bars.length * ROW_HEIGHT}">${rows}</svg>
    </main>`;
};

/** The users of the tokens that the chart server accepts. */
const keys = memoryState(() => new Map<string, string>());

const listRoutes = new Hono<Env>()
  .get('/token', (c) => {
    const key = randomUUID();
    keys(c.var.space).set(key, c.var.rights.userId);
    return c.json(key);
  })
  .get('/dashboards', (c) => {
    const userId = keys(c.var.space).get(c.req.header('x-grafana-token') ?? '');
    if (userId !== c.var.rights.userId) throw Refusal.forbidden();
    return c.json(
      charts.map(({ title, folderId, folderTitle }, index) => ({
        title,
        folderId,
        folderTitle,
        id: index + 1,
        url: `${addressOf(c)}/charts/${index + 1}`,
      })),
    );
  });

/** The chart server's own pages. They count the tasks that the key's user may read. */
const pageRoutes = new Hono<Env>().get('/:id', (c) => {
  const { space } = c.var;
  const { 'var-project': projectId = '', api_key: key = '' } = c.req.query();
  const userId = keys(space).get(key);
  if (!userId)
    return c.html(
      html`<!doctype html><title>401</title>
        <h1>Unauthorized</h1>`,
      401,
    );
  const chart = charts[Number(c.req.param('id')) - 1];
  const project = space.items.get(ObjectType.PROJECT, projectId);
  if (!chart || !project) return c.notFound();

  const rights = new Rights(space.items, userId);
  const counts = new Map<string, number>();
  for (const task of space.items.childrenOf(project, ObjectType.TASK)) {
    if (space.items.isArchived(task) || !rights.has('task:read', task)) continue;
    for (const bar of chart.barsOf(task, space.items)) if (bar) counts.set(bar, (counts.get(bar) ?? 0) + 1);
  }
  return c.html(
    draw(
      chart.title,
      String(project.name),
      [...counts].toSorted(([, a], [, b]) => b - a),
    ),
  );
});

/** Stands for the outside chart server, and for the main server's requests that lead there. */
export const chartServer = new Topic({ main: { '/grafanalytics': listRoutes }, open: { '/charts': pageRoutes } });
