import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ProjectTasks } from '../collections/ProjectTasks';
import { TaskComment } from '../collections/TaskComment';
import { fakeSite } from '../fakeSite.testing';
import { ProjectsCollection } from '../project-tree/ProjectsCollection';
import { Pulls } from '../store/pulls/Pulls';
import { Stream } from '../stream/Stream';
import { MsProjectTaskHelper } from './MsProjectTaskHelper';
import { MspTasksCollection } from './MspTasksCollection';

const { item } = fakeSite;
const PAST = Date.now() - 1000;
const FUTURE = Date.now() + 1_000_000;

/** An event of the server, with its values as texts. */
function tell(id: string, changes: Record<string, unknown>): void {
  const fields = Object.entries(changes).map(([field, value]) => ({ field, value: String(value) }));
  const event = { id: `e${Math.random()}`, eventType: 'UPDATE', objectType: 'mspTask', objectId: id, changes: fields };
  const target = { url: '' };
  Broadcast.trig(WebsocketEvents.onMessage, { data: JSON.stringify([event]), target }, { id: 'me', type: 'user' });
}

const task = () => MspTasksCollection.getItemById('m')!;

beforeAll(() => fakeSite.install());

beforeEach(async () => {
  fakeSite.serve([
    item('p:project', { pushedDate: 500 }),
    item('p:project/q:project'),
    item('p:project/q:project/m:mspTask', { outlinePosition: '1.10', percentComplete: 100, finish: PAST }),
    item('p:project/q:project/m:mspTask/n:mspTask', { name: 'A & B' }),
    item('p:project/q:project/m:mspTask/n:mspTask/t:task', { state: 'opened' }),
    item('p:project/q:project/m:mspTask/n:mspTask/c:comment'),
  ]);
  await fakeSite.logInAgain();
});

test.each([
  [{ percentComplete: 0 }, 'overdue'],
  [{ percentComplete: 0, finish: FUTURE }, 'opened'],
  [{ start: 1 }, 'completed'],
  [{ percentComplete: 0, finish: FUTURE }, { finish: PAST }, 'overdue'],
])('after %j the state is right', (...steps) => {
  const state = steps.pop();
  for (const changes of steps) tell('m', changes as Record<string, unknown>);
  expect(task().state).toBe(state);
});

test('a task whose finish passes while the app runs becomes overdue', () => {
  tell('m', { percentComplete: 0, finish: FUTURE });
  vi.useFakeTimers({ toFake: ['Date'], now: FUTURE + 1 });
  onTestFinished(() => void vi.useRealTimers());
  MspTasksCollection.updateStates();
  expect(task().state).toBe('overdue');
});

test('the first load takes the numbers of an export for texts, and a null for no outline', async () => {
  const exported = { m: { name: 2024, outlinePosition: 1 }, n: { name: 'A', outlinePosition: null } };
  fakeSite.serve([
    item('p:project'),
    ...Object.entries(exported).map(([id, fields]) => item(`p:project/${id}:mspTask`, fields)),
  ]);
  await fakeSite.logInAgain();
  expect(task()).toMatchObject({ name: '2024', escapedName: '2024', outlinePosition: '1' });
  expect(MspTasksCollection.getItemById('n')!.outlinePosition).toBeUndefined();
});

test('a number that looks like a value stays a text; a task counts below the nearest one of the schedule', async () => {
  tell('m', { outlinePosition: '2.10', name: '2024' });
  expect(task()).toMatchObject({ outlinePosition: '2.10', name: '2024', escapedName: '2024' });
  const counted = new Promise((resolve) =>
    Broadcast.one(MspTasksEvents.onTaskCountersUpdate, () => resolve(undefined)),
  );
  MspTasksCollection.updateTaskCounters();
  await counted;
  const count = (id: string) => MspTasksCollection.getItemById(id)!.openedTasks;
  expect([count('m'), count('n')]).toEqual([0, 1]);

  // A task that only this device knows, also after a restart.
  const { id, ancestry } = item('p:project/q:project/m:mspTask/new:task');
  const unsent = { id, ancestry, state: 'opened' };
  Broadcast.trig(ProjectTaskEvents.onCreated, unsent);
  await expect.poll(() => [count('m'), count('n')]).toEqual([1, 1]);
  Broadcast.trig(ProjectTaskEvents.onUpdated, {
    id,
    ancestry: item('p:project/q:project/m:mspTask/n:mspTask/new:task').ancestry,
  });
  await expect.poll(() => [count('m'), count('n')]).toEqual([0, 2]);
  onTestFinished(getUnsentCreations.fill(async () => new Map([[id, unsent]])));
  await fakeSite.logInAgain();
  await expect.poll(() => [count('m'), count('n')]).toEqual([1, 1]);
});

test('a task changes from one counter to another with its state, and leaves them when it goes', () => {
  const counters = () => {
    MspTasksCollection.updateTaskCounters.immediately = true;
    MspTasksCollection.updateTaskCounters();
    const { openedTasks, completedTasks } = MspTasksCollection.getItemById('n')!;
    return [openedTasks, completedTasks];
  };
  expect(counters()).toEqual([1, 0]);
  ProjectTasks.updateItem({ id: 't', state: 'completed' });
  expect(counters()).toEqual([0, 1]);
  ProjectTasks.clearCollection();
  expect(counters()).toEqual([0, 0]);
});

/** Puts a command into the queue, as if there were no connection. */
function queue(command: string, content: object): void {
  const data = { id: command, userId: 'me', type: 'mspTask', data: { command, content, date: 9000 } };
  Stream['queue'].push({ id: command, entryId: 'q', data, params: { headers: {} } });
}

test('a change counts as unsent until it has come back, even if the clock of the device runs ahead', () => {
  const state = () => MsProjectTaskHelper.getSyncState(task());
  expect(state()).toBe('onMspServer');
  queue('update', { id: 'm', percentComplete: 50 });
  MspTasksCollection.changeLocally({ id: 'm', percentComplete: 50 }, 9000);
  tell('m', { percentComplete: 30, modifiedDate: 1000 });
  expect([state(), task().percentComplete]).toEqual(['onDevice', 50]);
  const [sent] = Stream['queue'].splice(0);
  Broadcast.trig(StreamEvents.onCmdPublishDone, sent!);
  expect(state()).toBe('onTarnellServer');
});

test('unsent changes are laid over a new load', async () => {
  queue('update', { id: 'm', percentComplete: 70 });
  queue('createComment', { id: 'd', type: 'comment', text: 'New', parentId: 'm', parentType: 'mspTask' });
  queue('deleteComment', { comments: ['c'] });
  await Pulls.startCommands([]);
  Stream['queue'].splice(0);
  const comments = TaskComment.getByParentId('m').length;
  expect([task().percentComplete, comments, TaskComment.isExist('c')]).toEqual([70, 1, false]);
});

test.each([true, false])(
  'who loses a project keeps no comment on its schedule; the schedule is there: %s',
  async (isThere) => {
    const { mayRead } = fakeSite;
    onTestFinished(() => void (fakeSite.mayRead = mayRead));
    if (!isThere) MspTasksCollection.clearCollection();
    expect(TaskComment.isExist('c')).toBe(true);
    fakeSite.mayRead = () => false;
    Broadcast.trig(PermissionEvents._onReady);
    await expect.poll(() => MspTasksCollection.isExist('m')).toBe(false);
    Broadcast.trig(PermissionEvents.onUpdated);
    await expect.poll(() => ProjectsCollection.isExist('q')).toBe(false);
    expect(TaskComment.isExist('c')).toBe(false);
  },
);
