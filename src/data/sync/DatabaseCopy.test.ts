import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { EventType } from '~/vocabulary/EventType';
import type { AbstractContext } from '../core/AbstractContext';
import type { PlainItem } from '../core/entity/PlainItem';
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
  const service = {
    create: async () => 0,
    moveBelow: async () => {},
    readByIds: async (type: string, ids: readonly string[]) => rows[type]!.filter(({ id }) => ids.includes(id)),
    getAllCommands: async () => [],
    findIdsByPath: async (type: string, path: string) =>
      rows[type]!.filter(({ ancestry }) => String(ancestry).startsWith(path)).map(({ id }) => id),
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
  }));
  const copy = new DatabaseCopy(contexts as unknown as AbstractContext[], { get: async () => [] } as never, {
    service: service as unknown as CopyParts['service'],
    unsent: { writeRows: async () => {} },
    commandQueue: { getUnsentPatches: async () => new Map() },
    checker: { onSyncStart() {}, onSyncDone() {} } as unknown as CopyParts['checker'],
    progress: { get: () => ({ isLoaded: true }) } as unknown as CopyParts['progress'],
    queue: new LsStoredCollection(new LsStorage('moved-loads')),
    isReady: () => true,
    bus: new EventBus('reach'),
  });
  await copy.write([{ id: 'e', ...event }], false);
  await expect.poll(() => Object.values(rows).flatMap((those) => those.map(({ id }) => id))).toEqual(left);
});
