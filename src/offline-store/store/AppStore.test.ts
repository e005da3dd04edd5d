import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { Suspend } from '~/kernel/base/Suspend';
import { IsTaskFiltered } from '~/kernel/ports/IsTaskFiltered';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { StoreMode } from '~/vocabulary/StoreMode';
import { AssignmentsCollection } from '../collections/AssignmentsCollection';
import { ContractsCollection } from '../collections/ContractsCollection';
import { FavoriteCollection } from '../collections/FavoriteCollection';
import { fakeSite } from '../fakeSite.testing';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from './AppStore';
import type { TasksRequest } from './pulls/DataProcessor';
import { SyncEntityTree } from './SyncEntityTree';
import { TaskAnalyzer } from './TaskAnalyzer';
import { TaskChildCache } from './TaskChildCache';

const { item } = fakeSite;
const SUB = 'p:project/sub:project';
const archived = { archivedDate: 5, archiveInitiator: { id: 'boss', name: 'Boss' } };

const ARCHIVE: Record<string, unknown> = {
  '/archive/organization/org?byType=project': [item('old:project', archived), item('hidden:project', archived)],
  '/archive/project/p?byType=task&recursive=true': [item(`${SUB}/oldTask:task`, { ...archived, type: undefined })],
  '/archive/task/t1?byType=attachment': item('p:project/t1:task/oldFile:attachment', archived),
  '/archive/get/plan/oldPlan': item('p:project/oldPlan:plan', archived),
};
let asked: string[] = [];

const idsOf = (items: readonly StoreItem[]) => items.map(({ id }) => id).join(' ');
const roots = () =>
  new Promise((resolve) =>
    AppStore.getProjects({ types: { project: true }, onLoaded: (_, items) => resolve(idsOf(items)) }),
  );
const tasks = (request: Partial<TasksRequest> = {}) =>
  new Promise((resolve) =>
    AppStore.getProjectTasks({ projectId: 'p', ...request, onLoaded: (items) => resolve(idsOf(items)) }),
  );

beforeAll(() => fakeSite.install());
beforeEach(async () => {
  asked = [];
  fakeSite.answer = (path) => (asked.push(path), ARCHIVE[path]);
  fakeSite.mayRead = (path) => !path.includes('hidden');
  fakeSite.serve(
    [
      { id: 'org', type: 'organization', ancestry: '/' },
      ...['p:project', 'q:project', SUB, `${SUB}/x:plan`, `${SUB}/x:plan/s:sheet`].map((path) => item(path)),
      item(`${SUB}/x:plan/s:sheet/pinned:task`, { createdDate: 1 }),
      item(`${SUB}/y:plan/unreadable:sheet/blind:task`, { createdDate: 2 }),
      item('p:project/t1:task', { createdDate: 1, due: 9 }),
      item('p:project/t2:task', { createdDate: 5 }),
      item('p:project/t3:task', { createdDate: 7, due: 5 }),
      item('q:project/other:task'),
      item('p:project/t1:task/photo:attachment', { contentType: 'image/png', attachmentType: 'PRECEPT' }),
      item('p:project/t2:task/precept:attachment', { attachmentType: 'PRECEPT' }),
      item('p:project/t2:task/note:comment'),
      { id: 'drawer', type: 'contract', contractorId: 'org', isFolder: true },
      { id: 'deal', type: 'contract', contractorId: 'org', ancestry: '/drawer:CONTRACT' },
      { id: 'job', type: 'jobType', contractId: 'deal' },
    ],
    { favorites: { project: ['p'] }, assignments: [{ path: '/p:PROJECT', roleId: 'r', userIds: ['u'] }] },
  );
  AppStore.setMode(StoreMode.MAIN);
  await fakeSite.logInAgain();
});

test.each<[Partial<TasksRequest>, string]>([
  [{}, 't1 t2 t3 pinned blind'],
  [{ sortParams: { field: 'due' } }, 't2 t3 t1 pinned blind'],
  [{ sortParams: { field: 'due', isReverse: true } }, 't1 t2 t3 blind pinned'],
  [{ filters: { after: 1 } }, 't2 t3 blind'],
  [{ projectId: 'unknown' }, ''],
])('collects tasks project by project: %j', async (request, ids) => {
  const unfill = IsTaskFiltered.fill(
    async (task, filters) => (task as { createdDate: number }).createdDate > (filters as { after: number }).after,
  );
  expect(await tasks(request)).toBe(ids);
  unfill();
});

test('walks lead through sheets and along the chain of contractors, in the order of the collection', () => {
  const below = (id: string, kind: string, wanted: string) => {
    const found: StoreItem[] = [];
    SyncEntityTree.walkInDescendants(id, kind, wanted, (each) => found.push(each));
    return idsOf(found);
  };
  expect(idsOf(SyncEntityTree.collectAncestors('pinned', 'task'))).toBe('s x sub p org');
  expect([
    below('p', 'project', 'task'),
    below('p', 'project', 'project'),
    below('org', 'organization', 'jobType'),
  ]).toEqual(['pinned t1 t2 t3', 'sub x', 'job']);
  expect(idsOf(SyncEntityTree.collectChildren('org', 'organization'))).toBe('drawer');
  expect(idsOf(SyncEntityTree.collectChildren('drawer', 'contract'))).toBe('deal');
  expect(idsOf(SyncEntityTree.collectChildren(undefined, 'organization'))).toBe('org');
  expect(['sub', 'q'].map((id) => ContractsCollection.isContractAvailable(id, { objectIds: ['none', 'p'] }))).toEqual([
    true,
    false,
  ]);
  const marks = (id: string) => [
    TaskChildCache.haveImage(id),
    TaskChildCache.havePrecept(id),
    TaskChildCache.haveComment(id),
  ];
  expect([marks('t1'), marks('t2')]).toEqual([
    [true, false, false],
    [false, true, true],
  ]);
  const visited = (walk: typeof TaskAnalyzer.hasComment, tasksById: Record<string, number>) => {
    const found: StoreItem[] = [];
    walk(tasksById, (child) => found.push(child));
    return idsOf(found);
  };
  const { hasComment, hasImageOrPrecept, hasPrecept } = TaskAnalyzer;
  expect([hasComment, hasImageOrPrecept].map((walk) => visited(walk, { t1: 1, t3: 1 }))).toEqual(['', 'photo']);
  expect([hasComment, hasPrecept].map((walk) => visited(walk, { t2: 1 }))).toEqual(['note', 'precept']);
});

test('a right is judged by the path of its item; an archived item has one while the archive is shown', async () => {
  fakeSite.mayRead = (path) => /old|sub/.test(path);
  const mayRead = (id: string) => AppStore.havePermissionSync({ action: 'project.read', id, type: 'project' });
  AppStore.setMode(StoreMode.RESTORE);
  await roots();
  expect(['sub', 'q', 'old'].map(mayRead)).toEqual([true, false, true]);
  AppStore.setMode(StoreMode.MAIN);
  expect(['sub', 'q', 'old'].map(mayRead)).toEqual([true, false, false]);
});

test('with the archive shown, lists and walks hold what the user may read of it; each question is asked once', async () => {
  expect([await roots(), asked]).toEqual(['p q', []]);
  AppStore.setMode(StoreMode.RESTORE);
  expect([await roots(), await roots(), asked.length]).toEqual(['old p q', 'old p q', 1]);
  expect(AppStore.getEntitySync({ id: 'old', type: 'project' })?.archiveInitiator).toBe('boss');
  expect(AppStore.getEntitySync({ id: 'boss', type: 'user' })?.name).toBe('Boss');
  expect(AppStore.getEntitySync({ id: '', type: 'project' })).toBeUndefined();
  expect(await tasks()).toBe('t1 t2 t3 pinned blind oldTask');
  expect(SyncEntityTree.isDescendantOf('oldTask', 'task', 'p', 'project')).toBe(true);
  expect(idsOf(await new Promise((onLoaded) => AppStore.getTaskAttachments({ taskId: 't1', onLoaded })))).toBe(
    'photo oldFile',
  );
  expect(await new Promise((onLoaded) => AppStore.getEntity({ id: 'oldPlan', type: 'plan', onLoaded }))).toMatchObject({
    parentId: 'p',
  });

  AppStore.setMode(StoreMode.MAIN);
  expect([await roots(), await tasks()]).toEqual(['p q', 't1 t2 t3 pinned blind']);
  fakeSite.answer = () => [item('newer:project', archived)];
  AppStore.setMode(StoreMode.RESTORE);
  expect(await roots()).toBe('newer p q');
});

test('when the archive fails the live items are listed, and it is asked again', async () => {
  const { answer } = fakeSite;
  AppStore.setMode(StoreMode.RESTORE);
  fakeSite.answer = () => Promise.reject(new Error('gone'));
  expect(await roots()).toBe('p q');
  fakeSite.answer = answer;
  expect(await roots()).toBe('old p q');
});

test('nothing of a former user stays, or arrives late', async () => {
  AppStore.setMode(StoreMode.RESTORE);
  await roots();
  const late = await new Promise<(records: unknown) => void>((isAsked) => {
    fakeSite.answer = () => new Promise(isAsked);
    AppStore.loadData({ type: 'task' });
  });
  const marking = new Suspend();
  vi.spyOn(AuthorizedHttp, 'post').mockReturnValueOnce(marking);
  FavoriteCollection.addToFavorite('project', 'q');
  const kinds = ['project', 'sheet', 'task', 'comment', 'attachment', 'contract', 'jobType', 'organization', 'user'];
  const held = () => [
    ...kinds.flatMap((kind) => SyncEntityTree.collectEntities(kind)).map(({ id }) => id),
    ...Object.values(FavoriteCollection.getFavorite()).flat(),
    ...AssignmentsCollection.getUsersByPath('/p:PROJECT'),
  ];

  // The next load replaces every list, so it would hide what the logout has left.
  Broadcast.trig(CalverinEvents.onLogout);
  expect(held()).toEqual([]);

  fakeSite.serve([]);
  await fakeSite.logInAgain();
  late([item('p:project/late:task', archived)]);
  marking.resolve({});
  await new Promise((resolve) => setTimeout(resolve));
  expect(held()).toEqual(['me']);
});
