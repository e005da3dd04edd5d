import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { EventType } from '~/vocabulary/EventType';
import type { AbstractContext } from '../core/AbstractContext';
import type { PlainItem } from '../core/entity/PlainItem';
import { RepositoryCache } from '../core/RepositoryCache';
import { LsStoredCollection } from './LsStoredCollection';
import { DatabaseCopy, type CopyParts } from './DatabaseCopy';
import type { ParsedEvent } from './ParsedEvent';

test.each<[string, Omit<ParsedEvent, 'id'>, left: string[]]>([
  [
    'what lies in a folder that was moved out of the reach of the user leaves the phone with it',
    {
      eventType: EventType.MOVE,
      context: 'folder',
      data: { id: 'f', type: 'folder', ancestry: '/b:PROJECT', from: '/a:PROJECT' },
    },
    ['right', 'other', 'mark'],
  ],
  [
    'with the right to read plans, their parts leave the phone',
    { eventType: EventType.DELETE, context: 'permission', data: { id: 'right', type: 'permission' } },
    ['f'],
  ],
])('%s', async (_, event, left) => {
  const rows: Record<string, PlainItem[]> = {
    permission: [{ id: 'right', type: 'permission', path: '/', policy: ['plan:read'] }],
    folder: [{ id: 'f', type: 'folder', ancestry: '/a:PROJECT' }],
    plan: [
      { id: 'moved', type: 'plan', ancestry: '/a:PROJECT/f:FOLDER' },
      { id: 'other', type: 'plan', ancestry: '/a:PROJECT' },
    ],
    annotation: [{ id: 'mark', type: 'annotation', ancestry: '/a:PROJECT/other:PLAN/s:SHEET' }],
  };
  const { copy } = makeCopy(rows);
  await copy.write([{ id: 'e', ...event }], false);
  await expect.poll(() => Object.values(rows).flatMap((those) => those.map(({ id }) => id))).toEqual(left);
});

test('what lay in a moved project is read again once the phone has it, also if the connection was lost meanwhile', async () => {
  const place = { id: 'p', type: 'plan', ancestry: '/b:PROJECT/a:PROJECT' };
  const moved = { id: 'a', type: 'project', ancestry: '/b:PROJECT', from: '/' };
  let isOnline = false;
  const { copy, bus } = makeCopy(
    { project: [], plan: [] },
    async () => [place],
    () => isOnline,
  );
  await copy.write([{ id: 'e', eventType: EventType.MOVE, context: 'project', data: moved }], false);
  const cache = new RepositoryCache({ update: [], remove: [] }, 'plan', bus);
  cache.add({ ...place, ancestry: '/a:PROJECT' });
  isOnline = true;
  copy.start(async () => {});
  await expect.poll(() => cache.getById('p')).toBe(undefined);
});

test.each([
  ['level by level', 2, 9],
  ['plan by plan where there are very many tasks', 400, 30],
])('what lies in moved plans is read %s', async (_, tasks, most) => {
  const plans = Array.from({ length: 8 }, (_each, index) => ({
    id: `p${index}`,
    type: 'plan',
    ancestry: '/new:PROJECT',
  }));
  const within = (type: string, parents: PlainItem[], count: number) =>
    parents.flatMap((parent) =>
      Array.from({ length: count }, (_each, index): PlainItem => {
        const ancestry = `${String(parent.ancestry)}/${parent.id}:${String(parent.type).toUpperCase()}`;
        return { id: `${parent.id}-${type}${index}`, type, ancestry };
      }),
    );
  const sheet = within('sheet', plans, 2);
  const task = within('task', sheet, tasks);
  const server: Record<string, PlainItem[]> = { plan: plans, sheet, task, comment: within('comment', task, 1) };
  const requests: string[] = [];
  const rows: Record<string, PlainItem[]> = { plan: [], sheet: [], task: [], comment: [] };
  type Params = { ids?: string[]; ancestry?: string[]; parentPath?: string };
  const { copy } = makeCopy(
    rows,
    async (address, { queryParams: { ids, ancestry, parentPath } }: { queryParams: Params }) => {
      requests.push(String(ids ?? ancestry ?? parentPath));
      return server[address.slice(1)]!.filter((item) => {
        const place = String(item.ancestry);
        return ids?.includes(item.id) ?? ancestry?.includes(place) ?? place.startsWith(parentPath!);
      });
    },
  );
  const events = plans.map((data) => ({ id: data.id, eventType: EventType.RESTORE, context: 'plan', data }));
  await copy.write(events, true);
  expect(rows).toEqual(server);
  expect(requests.length).toBeLessThanOrEqual(most);
});

test('the comments of a restored task come also if it has been moved on since', async () => {
  const task = { id: 't', type: 'task', ancestry: '/b:PROJECT' };
  const asked: unknown[] = [];
  const ask = async (path: string, { queryParams }: { queryParams: Record<string, unknown> }) => {
    if (path === '/task') return [task];
    asked.push(queryParams.ancestry);
    return [];
  };
  const rows: Record<string, PlainItem[]> = { task: [], comment: [] };
  const { copy } = makeCopy(rows, ask as never);
  const event = { id: 'e', eventType: EventType.RESTORE, context: 'task', data: { ...task, ancestry: '/a:PROJECT' } };
  await copy.write([event], false);
  expect(asked).toEqual([['/a:PROJECT/t:TASK', '/b:PROJECT/t:TASK']]);
});

function makeCopy(
  rows: Record<string, PlainItem[]>,
  ask: (address: string, options: never) => Promise<PlainItem[]> = async () => [],
  isReady = () => true,
) {
  const bus = new EventBus('reach');
  const service = {
    create: async () => 0,
    async replace(type: string, items: readonly PlainItem[]) {
      const ids = new Set(items.map(({ id }) => id));
      rows[type] = [...rows[type]!.filter(({ id }) => !ids.has(id)), ...items];
      return items.length;
    },
    moveBelow: async () => {},
    readByIds: async (type: string, ids: readonly string[]) => rows[type]!.filter(({ id }) => ids.includes(id)),
    getAllCommands: async () => [],
    findIdsByPath: async (type: string, path: string) =>
      rows[type]!.filter(({ ancestry }) => String(ancestry).startsWith(path)).map(({ id }) => id),
    findPathsBelow: async (type: string, paths: readonly string[]) =>
      rows[type]!.map(({ id, ancestry }) => `${String(ancestry)}/${id}:${type.toUpperCase()}`).filter((place) =>
        paths.some((path) => place.startsWith(`${path}/`)),
      ),
    async deleteItems(type: string, items: readonly PlainItem[]) {
      const ids = new Set(items.map(({ id }) => id));
      rows[type] = rows[type]!.filter(({ id }) => !ids.has(id));
    },
  };
  const contexts = Object.keys(rows).map((name) => ({
    name,
    apiEndpoint: `/${name}`,
    fields: { ancestry: {} },
    withOffline: () => true,
    hasPermission: () => true,
    isArchiveable: () => false,
    domainEventNames: () => ({}),
    toOfflineMode() {},
    toOnlineMode() {},
  }));
  const copy = new DatabaseCopy(contexts as unknown as AbstractContext[], { get: ask } as never, {
    service: service as unknown as CopyParts['service'],
    unsent: { writeRows: async () => {} },
    commandQueue: { getUnsentPatches: async () => new Map() },
    checker: { onSyncStart() {}, onSyncDone() {}, settle() {} } as unknown as CopyParts['checker'],
    progress: { get: () => ({ isLoaded: true }) } as unknown as CopyParts['progress'],
    queue: new LsStoredCollection(new LsStorage('moved-loads')),
    isReady,
    bus,
  });
  return { copy, bus };
}
