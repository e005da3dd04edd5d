/*
 * Runs the shared `ProjectsCollection` against a fake site, from listing and searching to moves,
 * removals, lost access and commits. Before each test the site serves the same small tree and a
 * new login loads it, because the collection is one object that keeps its state between tests.
 * Tests then change the tree directly, or change what `fakeSite.mayRead` answers and announce it
 * by an event, and compare the ids that are left. Removals after such an event and commits are
 * waited for; direct calls are checked at once.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { awaitEntityUpdate } from '~/kernel/ports/awaitEntityUpdate';
import { PermissionCollection } from '~/access/PermissionCollection';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectsCount } from '../collections/ProjectsCount';
import { ProjectTasks } from '../collections/ProjectTasks';
import { fakeSite } from '../fakeSite.testing';
import { ProjectEntries } from './ProjectEntries';
import { type ListOptions, ProjectsCollection as tree } from './ProjectsCollection';

const { item } = fakeSite;
const ALL = { project: true, folder: true, plan: true };

const idsOf = (items: readonly { id: string }[]) => items.map(({ id }) => id).join(' ');

/**
 * Returns 'no answer' unless `onLoaded` runs before `getProjectsById` returns, so each use also
 * checks that loaded data is listed synchronously.
 */
function list(parentId: string | undefined, options: Partial<ListOptions> = {}): string {
  let ids = 'no answer';
  tree.getProjectsById(parentId, { types: ALL, ...options, onLoaded: (_parent, items) => (ids = idsOf(items)) });
  return ids;
}

/**
 * The ids are sorted, so the result does not depend on the order in which items were stored.
 */
function held(): string {
  const ids: string[] = [];
  tree.walkInProjects(({ id }) => ids.push(id));
  return ids.sort().join(' ');
}

beforeAll(() => fakeSite.install());
beforeEach(async () => {
  // Tests below change both of these, so they are set back before the login that loads the tree.
  fakeSite.mayRead = () => true;
  PermissionCollection.isLoaded = true;
  fakeSite.serve([
    // A child may come before its parent.
    item('p:project/f:folder/inFolder:plan', { name: 'A bar' }),
    item('p:project'),
    item('q:project'),
    item('p:project/ten:plan', { name: 'Plan 10' }),
    item('p:project/nine:plan', { name: 'Plan 9' }),
    item('p:project/f:folder', { name: 'Bed' }),
    item('p:project/undated:project', { name: 'A' }),
    item('p:project/late:project', { name: 'B', startDate: 2000 }),
    item('p:project/early:project', { name: 'C', startDate: 900 }),
    item('p:project/undated:project/inProject:plan', { name: 'A' }),
  ]);
  await fakeSite.logInAgain();
});

// With 'startDate', 900 precedes 2000 and the undated project comes last. With 'path', the plans
// directly in p precede the one in folder f, and that one precedes the one in project undated.
// Without a parent the roots are listed whatever `types` says, but `getAllChildren` switches the
// roots off, and with no item to start from the list stays empty.
test.each<[string | undefined, Partial<ListOptions>, string]>([
  ['p', {}, 'undated late early f nine ten'],
  ['p', { sort: 'startDate', types: { project: true } }, 'early late undated'],
  ['p', { sort: 'path', types: { plan: true }, getAllChildren: true }, 'nine ten inFolder inProject'],
  ['p', { filterParams: { fields: ['name'], filterValue: ' PLAN 1' } }, 'ten'],
  [undefined, { types: { plan: true } }, 'p q'],
  [undefined, { getAllChildren: true }, ''],
  ['unknown', {}, ''],
])('lists below %s with %j', (parentId, options, ids) => {
  expect(list(parentId, options)).toBe(ids);
});

test('a name that another program has stored as a number or a record keeps no other item away', async () => {
  fakeSite.serve([item('p:project', { name: 101 }), item('q:project', { name: { en: 'Roof' } }), item('r:project')]);
  await fakeSite.logInAgain();
  expect(held()).toBe('p q r');
  expect(tree.getItemById('p')).toMatchObject({ name: '101', escapedName: '101' });
});

test('a plan from the time before plans had a status is ready, until an event says otherwise', async () => {
  fakeSite.serve([item('p:project'), item('old:plan', { ancestry: '/p:PROJECT' })]);
  await fakeSite.logInAgain();
  expect(tree.getItemById('old')?.status).toBe('NORMAL');
  tree.pushNewItem({ id: 'old', status: 'UPDATE' });
  // This change carries no status. The default NORMAL must not replace the UPDATE that the item
  // already holds.
  tree.pushNewItem({ id: 'old', name: 'Roof' });
  expect(tree.getItemById('old')?.status).toBe('UPDATE');
});

test('finds by all words, and looks upwards', () => {
  // Only 'A bar' contains both letters: 'Bed' lacks the a, 'Plan 9' lacks the b.
  expect(idsOf(tree.find('p', ['a', 'b']))).toBe('inFolder');
  expect(tree.getParentProject({ id: 'inProject' })?.id).toBe('undated');
  expect(['p', 'f', 'unknown'].map((id) => tree.isRoot(id))).toEqual([true, false, false]);
});

test('a change that names only the new parent moves the item and the paths below it', () => {
  // Without an `ancestry` in the change, the path is built from the new parent q. Removing p
  // afterwards shows that f and inFolder no longer hang below it.
  tree.pushNewItem({ id: 'f', parentId: 'q' });
  tree.rmItems('p');
  expect(held()).toBe('f inFolder q');
  expect(tree.getItemById('f')?.escapedName).toBe('Bed');
  expect(tree.getItemById('inFolder')?.ancestry).toBe('/org:ORGANIZATION/q:PROJECT/f:FOLDER');
});

test('an item whose removal is under way still exists; a removed one goes at the next cleaning', () => {
  // Only the `remove` mark puts an id on the list for `cleanRemoved`, so q survives the cleaning
  // while p goes with everything below it.
  tree.markAsRemoved('q', tree.REMOVES.process);
  tree.markAsRemoved('p', tree.REMOVES.remove);
  expect([tree.isExist('q'), tree.isExist('p'), tree.getItemById('p')?.id]).toEqual([true, false, 'p']);
  tree.cleanRemoved();
  expect(held()).toBe('q');
});

test('walks end in a tree that leads in a circle', () => {
  // Folder f lies in p, so p now lies below itself. With nothing readable, the upward walk finds
  // no item to stop at and has to end by itself, while the downward walk skips p when it meets it
  // again under f.
  tree.pushNewItem({ id: 'p', parentId: 'f' });
  fakeSite.mayRead = () => false;
  expect([tree.canRead('inFolder'), tree.find('p', ['bar']).length]).toEqual([false, 1]);
  tree.rmItems('p');
  expect(held()).toBe('q');
});

test('what may not be read gives way to what may, and stays only as the way to that', async () => {
  // Plan x and the sheet are not in the tree, so the task has to be counted for p, and later
  // removed with project late, although its direct parents are unknown.
  ProjectTasks.pushNewItem(item('p:project/late:project/x:plan/unknown:sheet/t:task'));
  expect(ProjectsCount.getTotalCount('p')).toBe(1);
  // The path of inProject contains 'undated', so it is readable too. Neither p nor f is, which is
  // why the roots become undated and inFolder.
  fakeSite.mayRead = (path) => /inFolder|undated/.test(path);
  expect(list(undefined)).toBe('undated inFolder');
  Broadcast.trig(PermissionEvents.onUpdated);
  // p and f stay because they lead to readable items; q, nine, ten, late and early have none below
  // them.
  await expect.poll(held).toBe('f inFolder inProject p undated');
  expect([ProjectTasks.count, ProjectsCount.getTotalCount('p')]).toEqual([0, 0]);
});

test('a project that was moved stays while the phone has yet to hear of the rights that have moved with it', async () => {
  const before = held();
  let hear = () => {};
  const hasHeard = new Promise<void>((resolve) => (hear = resolve));
  // The promise stays pending until `hear` is called, which holds the removal between the first
  // finding of lost access and its execution.
  const asked = vi.fn(() => hasHeard);
  onTestFinished(awaitEntityUpdate.fill(asked));
  fakeSite.mayRead = () => false;
  const removed = vi.fn();
  Broadcast.one(ProjectEntriesEvents.beforeRemove, removed);
  Broadcast.trig(PermissionEvents.onUpdated);
  await vi.waitUntil(() => asked.mock.calls.length);
  fakeSite.mayRead = () => true;
  hear();
  // An empty map means that access was checked again after the wait and nothing was left to
  // remove.
  await expect.poll(() => removed.mock.lastCall?.[0]).toEqual({});
  expect(held()).toBe(before);
});

test('a change of rights before they are loaded removes nothing', () => {
  const before = held();
  PermissionCollection.isLoaded = false;
  // With the rights loaded, this answer would make every item unreadable, so an unchanged tree
  // shows that `isLoaded` is respected.
  fakeSite.mayRead = () => false;
  ProjectEntries.removeProjectsWithNoAccess();
  PermissionCollection.clear();
  expect(held()).toBe(before);
});

test('a burst of changes is committed once; what was changed and then removed counts as removed', async () => {
  const commit = vi.spyOn(tree, 'quCommitItems');
  // Each function runs in a burst of its own, yet one commit is expected for both. Folder f is
  // changed first and removed second, so it is reported only as removed; inFolder was never
  // changed but goes with its folder.
  for (const change of [
    () => ['nine', 'f'].map((id) => tree.pushNewItem({ id, name: 'New' })),
    () => ProjectEntries.removeProjectsByMap({ f: true }),
  ]) {
    ProjectEntries.prepareQu();
    change();
    ProjectEntries.finishQuUpdate();
  }
  await vi.waitUntil(() => commit.mock.calls.length);
  expect(commit.mock.calls.map(([changed, removed]) => [idsOf(changed), removed])).toEqual([
    ['nine', ['f', 'inFolder']],
  ]);
});
