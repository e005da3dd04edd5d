import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { QueryElement } from '~/kernel/bridge/PhoneBridge';
import { AppConfig } from '~/kernel/config/AppConfig';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import type { RestService } from '~/server/rest/RestService';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { ContextMode } from '~/vocabulary/ContextMode';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { makeRowTest } from '../../local/phone/makeRowTest';
import { ProjectExtraInfoCache } from './project/ProjectExtraInfoCache';
import { ProjectExtraInfoService } from './project/ProjectExtraInfoService';
import { TaskExtraInfoCache } from './task/TaskExtraInfoCache';
import { TaskExtraInfoService } from './task/TaskExtraInfoService';

interface Row {
  id: string;
  ancestry: string;
  [field: string]: unknown;
}

const OUTER = '/p1:PROJECT';
const INNER = `${OUTER}/p2:PROJECT`;
const TASK = `${OUTER}/t1:TASK`;

let tables: Record<string, Row[]>;
let reads: string[];
let bus: EventBus;
let isOnline: boolean;
let asked: unknown[];

const database = {
  read(table: string, specification: Specification) {
    reads.push(table);
    return Promise.resolve(SpecificationUtils.getSatisfiedItems(specification, tables[table]));
  },
};
const restService = {
  get: (path: string, options: unknown) => {
    asked.push([path, options]);
    return { asPromise: () => Promise.resolve([{ projectId: 'p1', stateCounter: [] }]) };
  },
} as unknown as RestService;

function makeProjects(): ProjectExtraInfoService {
  const getTasks = (ids: readonly string[]) => Promise.resolve(tables.task!.filter(({ id }) => ids.includes(id)));
  return new ProjectExtraInfoService(restService, database, new ProjectExtraInfoCache(bus, getTasks), () => isOnline);
}

beforeEach(() => {
  bus = new EventBus('extra-info-test');
  isOnline = false;
  reads = [];
  asked = [];
  tables = {
    project: [
      { id: 'p1', ancestry: '/' },
      { id: 'p2', ancestry: OUTER },
    ],
    plan: [{ id: 'plan', ancestry: INNER }],
    task: [
      { id: 't1', ancestry: OUTER, state: 'opened' },
      { id: 't2', ancestry: OUTER, state: 'verified' },
      { id: 't3', ancestry: INNER, state: 'opened' },
    ],
    comment: [{ id: 'c1', ancestry: TASK }],
    attachment: [],
  };
});

test('with a connection the server answers', async () => {
  isOnline = true;
  expect(await makeProjects().getExtraInfo(['p1', 'p2'], true)).toEqual([
    { id: 'p1', projectId: 'p1', stateCounter: [] },
  ]);
  expect(asked).toEqual([['/extra/project', { queryParams: { ids: ['p1', 'p2'], includeChild: true } }]]);
  expect(reads).toEqual([]);
});

/** "opened completed verified", and a "+" for plans. */
async function countsOf(projects: ProjectExtraInfoService, id: string, includeChild = false): Promise<string> {
  const [info] = await projects.getExtraInfo([id], includeChild);
  return info!.stateCounter.map(({ count }) => count).join(' ') + (info!.hasDocumentation ? ' +' : '');
}

test.each([
  ['from the phone, which has all tasks', ContextMode.OFFLINE, '1 0 1'],
  ['from the server while they are still being downloaded', ContextMode.ONLINE, ''],
])('with a connection, the counts of works above unsent changes come %s', async (_, mode, counts) => {
  isOnline = true;
  onTestFinished(getUnsentEdits.fill(() => Promise.resolve(['t1'])));
  vi.spyOn(DomainContextProvider, 'byType').mockReturnValue({ mode } as never);
  onTestFinished(() => void vi.restoreAllMocks());
  expect(await countsOf(makeProjects(), 'p1')).toBe(counts);
  asked = [];
  await makeProjects().getExtraInfo(['p1', 'p2'], false);
  const ids = mode === ContextMode.OFFLINE ? ['p2'] : ['p1', 'p2'];
  expect(asked).toEqual([['/extra/project', { queryParams: { ids, includeChild: false } }]]);
});

test('without one, projects are counted in the database, then from memory', async () => {
  const projects = makeProjects();
  // The cache must not take the one task of an event for all tasks of its project.
  bus.trig(ProjectTaskEvents.onCreated, tables.task![0]);
  for (const source of ['database', 'memory']) {
    expect([source, await countsOf(projects, 'p1')]).toEqual([source, '1 0 1']);
    expect([source, await countsOf(projects, 'p1', true)]).toEqual([source, '2 0 1 +']);
    expect([source, await countsOf(projects, 'p2')]).toEqual([source, '1 0 0 +']);
  }
  expect(reads).toEqual(['project', 'task', 'plan', 'project', 'task', 'plan']);
});

test('a phone that can count sends no tasks to the page', async () => {
  const countByQuery = async (table: string, query: readonly QueryElement[]) =>
    tables[table]!.filter(makeRowTest(query)).length;
  const isOffline = () => false;
  const projects = new ProjectExtraInfoService(restService, { ...database, countByQuery }, undefined, isOffline);
  tables.task!.push({ id: 't5', ancestry: `${OUTER}/p3:PROJECT`, state: 'completed' });
  tables.project!.push({ id: 'p3', ancestry: OUTER });
  expect(await countsOf(projects, 'p1')).toBe('1 0 1');
  expect(await countsOf(projects, 'p1', true)).toBe('2 1 1 +');
  expect(await countsOf(projects, 'p2')).toBe('1 0 0 +');
  expect(new Set(reads)).toEqual(new Set(['project']));
});

test.each<[string, () => void, string, string]>([
  ['a new task', () => addTask({ id: 't4', ancestry: OUTER, state: 'completed' }), '1 1 1', '1 0 0 +'],
  ['a removed task', () => bus.trig(ProjectTaskEvents.onDeleted, { t2: true }), '1 0 0', '1 0 0 +'],
  ['a moved task', () => moveTask('t2', INNER), '1 0 0', '1 0 1 +'],
  [
    'a new plan',
    () => bus.trig(ProjectEntriesEvents.onPlanUpdated, { id: 'new', ancestry: OUTER }),
    '1 0 1 +',
    '1 0 0 +',
  ],
  ['a removed plan', () => bus.trig(ProjectEntriesEvents.beforeRemove, { plan: true }), '1 0 1', '1 0 0'],
  ['a logout', () => void (bus.trig(CalverinEvents.onLogout), (tables.task = [])), '0 0 0', '0 0 0 +'],
])('the counts follow %s', async (_, change, outer, inner) => {
  const projects = makeProjects();
  await projects.getExtraInfo(['p1', 'p2'], false);
  change();
  expect([await countsOf(projects, 'p1'), await countsOf(projects, 'p2')]).toEqual([outer, inner]);
});

test('a new task counts for each project above it', async () => {
  const projects = makeProjects();
  await projects.getExtraInfo(['p1', 'p2'], true);
  addTask({ id: 't4', ancestry: INNER, state: 'completed' });
  expect([await countsOf(projects, 'p1'), await countsOf(projects, 'p1', true)]).toEqual(['1 0 1', '2 1 1 +']);
});

function addTask(task: Row): void {
  tables.task!.push(task);
  bus.trig(ProjectTaskEvents.onCreated, task);
}

function moveTask(id: string, ancestry: string): void {
  tables.task = tables.task!.map((task) => (task.id === id ? { ...task, ancestry } : task));
  bus.trig(ProjectTaskEvents.onUpdated, { id, ancestry });
}

test('the marks of a task follow its comments and files', async () => {
  const tasks = new TaskExtraInfoService(restService, database, new TaskExtraInfoCache(bus), () => isOnline);
  const marks = async () => {
    const [{ hasComment, hasImage, hasReport } = {}] = await tasks.getExtraInfo(['t1'], false);
    return [hasComment, hasImage, hasReport];
  };
  expect(await marks()).toEqual([true, false, false]);
  const readBefore = reads.length;
  bus.trig(AttachmentEvents.onCreated, {
    id: 'a1',
    ancestry: TASK,
    contentType: 'image/png',
    attachmentType: 'PRECEPT',
  });
  bus.trig(AttachmentEvents.onCreated, {
    id: 'a2',
    ancestry: TASK,
    contentType: 'text/plain',
    attachmentType: 'OTHER',
  });
  bus.trig(CommentEvents.onDeleted, { c1: true });
  expect(await marks()).toEqual([false, true, true]);
  expect(reads).toHaveLength(readBefore);

  const { features } = AppConfig;
  AppConfig.features = { ...features, disableTaskExtraInfo: true };
  expect(await tasks.getExtraInfo(['t1'], false)).toEqual([]);
  AppConfig.features = features;
});
