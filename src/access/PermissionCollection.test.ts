import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { EventType } from '~/vocabulary/EventType';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import type { RaisableEvent } from '~/vocabulary/eventTable';
import type { ItemChanges } from '~/vocabulary/payloads';
import { onRightsChanged } from './onRightsChanged';
import { PermissionCollectionClass, type PermissionRecord } from './PermissionCollection';

const { onUpdated, onDeleted, onAccessGrantedToContexts, onPersonalAccessGrantedToContexts } = PermissionEvents;

const personal = { id: 'all', path: '/', policy: ['org:read'] };
const ofProject = { id: 'p1', path: '/p1:PROJECT', policy: ['project:read', 'task:create'], roleId: 'r1' };

let bus: EventBus;
let rights: PermissionCollectionClass;
let getAll: ReturnType<typeof vi.fn<() => Promise<PermissionRecord[]>>>;

const policiesOf = (path: string) => [...rights.getResultPolicyByPath(path)].join(' ');

async function logIn(): Promise<void> {
  bus.trig(CalverinEvents.onLogin, {});
  await vi.advanceTimersByTimeAsync(200);
}

beforeEach(() => {
  vi.useFakeTimers();
  bus = new EventBus('permissions-test');
  getAll = vi.fn(() => Promise.resolve([personal, ofProject]));
  rights = new PermissionCollectionClass(bus, { getUserId: () => 'me', isLoggedIn: () => true }, () =>
    Promise.resolve(),
  );
  rights.install();
  rights.applyQuery({ getAll });
});

afterEach(() => void vi.useRealTimers());

test('rights hold for the path and all below it', async () => {
  await logIn();
  expect(policiesOf('/p1:PROJECT/f1:FOLDER')).toBe('org:read project:read task:create');
  expect(policiesOf('/p2:PROJECT')).toBe('org:read');
  expect(policiesOf('')).toBe('');
});

test.each<[string, RaisableEvent<[never]>, unknown, string]>([
  ['removed by the map of the contexts', onDeleted, { p1: true }, 'org:read'],
  ['removed by its id', onDeleted, { id: 'p1' }, 'org:read'],
  ['narrowed', onUpdated, { id: 'p1', policy: ['project:read'] }, 'org:read project:read'],
  ['lost with the role', AssignmentEvents.onUpdated, { ...ofProject, id: 'r1/p1', removedUserIds: ['me'] }, 'org:read'],
  [
    'kept when another leaves the role',
    AssignmentEvents.onUpdated,
    { ...ofProject, id: 'r1/p1', removedUserIds: ['other'] },
    'org:read project:read task:create',
  ],
])('a permission %s', async (_, event, payload, expected) => {
  await logIn();
  policiesOf('/p1:PROJECT');
  const seen: string[] = [];
  onRightsChanged(() => seen.push(policiesOf('/p1:PROJECT')), bus);
  bus.trig(event, payload as never);
  expect(policiesOf('/p1:PROJECT')).toBe(expected);
  expect(seen.at(-1) ?? expected).toBe(expected);
});

test('tells which types can be read from now on', async () => {
  await logIn();
  const granted: unknown[] = [];
  bus.on([onAccessGrantedToContexts, onPersonalAccessGrantedToContexts], (types, path) => granted.push([types, path]));
  const wider: ItemChanges<'permission'> = {
    id: 'new',
    path: '/p1:PROJECT',
    policy: ['project:read', 'task:read', 'plan:read'],
  };
  bus.trig(onUpdated, wider);
  bus.trig(onUpdated, wider);
  bus.trig(onUpdated, { id: 'mine', path: '/', policy: ['user:permission:read'] });
  expect(granted).toEqual([]);
  await vi.advanceTimersByTimeAsync(100);
  expect(granted).toEqual([
    [['task', 'plan', 'sheet', 'sheetRelation', 'annotation'], '/p1:PROJECT'],
    [['user'], '/'],
  ]);
});

test('two roles that were given while the app was closed open what both let the user read', async () => {
  const first: ItemChanges<'permission'> = { id: 'a', path: '/p1:PROJECT', policy: ['project:read', 'task:read'] };
  const second: ItemChanges<'permission'> = { id: 'b', path: '/p1:PROJECT', policy: ['task:read', 'plan:read'] };
  getAll.mockResolvedValue([personal, first, second]);
  await logIn();
  const granted = new Set<string>();
  bus.on(onAccessGrantedToContexts, (types) => types.forEach((type) => granted.add(type)));
  for (const each of [first, second]) bus.trig(onUpdated, each, EventType.CREATE);
  await vi.advanceTimersByTimeAsync(100);
  expect([...granted].sort()).toEqual(['annotation', 'plan', 'project', 'sheet', 'sheetRelation', 'task']);
});

test('a failed load holds nobody back, and is made good when the server is there again', async () => {
  const outcomes: boolean[] = [];
  const wait = () => rights.waitLoadPermissions((isFailed) => void outcomes.push(isFailed));
  getAll.mockRejectedValueOnce(new Error('no answer'));
  wait();
  await logIn();
  wait();
  expect(outcomes).toEqual([true, true]);

  bus.trig(OnlineCheckEvents.online);
  wait();
  await vi.advanceTimersByTimeAsync(200);
  wait();
  expect(outcomes).toEqual([true, true, false, false]);
  bus.trig(OnlineCheckEvents.online);
  await vi.advanceTimersByTimeAsync(200);
  expect(getAll).toHaveBeenCalledTimes(2);
});

test('a load that fails while the server can be reached is repeated, until it succeeds or the user leaves', async () => {
  getAll.mockRejectedValueOnce({ status: 503 }).mockRejectedValueOnce({ status: 503 });
  await logIn();
  await vi.advanceTimersByTimeAsync(600_000);
  expect([policiesOf('/'), getAll.mock.calls.length]).toEqual(['org:read', 3]);

  getAll.mockRejectedValue({ status: 503 });
  await logIn();
  bus.trig(CalverinEvents.onLogout);
  expect(vi.getTimerCount()).toBe(0);
});

test('a right that is taken away during a load does not come back with its answer', async () => {
  getAll.mockResolvedValue([personal]).mockImplementationOnce(() => {
    bus.trig(onDeleted, { p1: true });
    return Promise.resolve([personal, ofProject]);
  });
  await logIn();
  expect(policiesOf('/p1:PROJECT')).toBe('org:read');
});

test('after a logout nothing is left, not even a late answer', async () => {
  let answer: (list: PermissionRecord[]) => void = () => {};
  getAll.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const outcomes: boolean[] = [];
  const heard = vi.fn();
  bus.on(PermissionEvents._onReady, heard);
  await logIn();
  rights.waitLoadPermissions((isFailed) => void outcomes.push(isFailed));
  bus.trig(CalverinEvents.onLogout);
  answer([personal]);
  await vi.advanceTimersByTimeAsync(0);
  expect([outcomes, rights.isLoaded, policiesOf('/')]).toEqual([[false], false, '']);

  await logIn();
  expect(heard).toHaveBeenCalledTimes(2);
  expect(policiesOf('/')).toBe('org:read');
});
