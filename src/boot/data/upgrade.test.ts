import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { DatabaseMarksClass } from '~/data/local-db/DatabaseMarks';
import { CommandQueue } from '~/data/queue/CommandQueue';
import { CommandQueueWriteStrategy } from '~/data/queue/CommandQueueWriteStrategy';
import { FileQueueRepository } from '~/data/queue/FileQueueRepository';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Faults } from '../../../local/phone/Faults';
import { LocalDatabase } from '../../../local/phone/LocalDatabase';
import { mainContexts, platformContexts, unsyncedContexts } from './contexts';
import { installedTables } from './installedTables.testing';
import { openDatabase } from './openDatabase';

const tables = [...mainContexts, ...platformContexts, ...unsyncedContexts].flatMap(({ table }) => table ?? []);
const toStored = (value: unknown) => JSON.stringify(value).replaceAll('"', '\\"');

function makeCommand(createdDate: number, action: string, entityId: string, context: string, data: unknown) {
  return { id: `c${createdDate}`, createdDate, entityId, context, action, data };
}

test.each([false, true])('an upgrade keeps all rows, and sends what had not been sent: iPhone %s', async (isIOS) => {
  const plugin = new LocalDatabase(crypto.randomUUID(), new Faults());
  await plugin.init(installedTables);
  const row = { id: 't', title: 'Crack', categoryIds: toStored(['a', 'c']), assignUsers: toStored([]) };
  await plugin.create({ type: 'task', objects: [row] });
  const patch = [
    { op: 'remove', path: '/categoryIds/1' },
    { op: 'add', path: '/categoryIds/1', value: 'c' },
    { op: 'remove', path: '/assignUsers/0' },
    { op: 'replace', path: '/title', value: 'Crack' },
  ];
  const commands = [
    makeCommand(1, 'create', 'n', 'comment', { text: 'without its id' }),
    makeCommand(2, 'update', 't', 'task', { ids: ['t'], patch }),
    makeCommand(3, 'update', 'unknown', 'task', { ids: ['unknown'], patch: patch.slice(0, 1) }),
    makeCommand(4, 'delete', 'old', 'task', ['old']),
  ];
  const objects = commands.map((command) => ({ ...command, data: toStored(command.data) }));
  await plugin.create({ type: 'COMMAND_QUEUE_TABLE', objects });

  const earlier = (key: string) => (key === 'd-schemes' ? installedTables : null);
  const marks = new DatabaseMarksClass(() => plugin, Object.assign(earlier, { remove: () => true }));
  const outside = [makeCommand(5, 'create', 'm', 'comment', { id: 'm', text: 'from outside' })];
  const file = {
    read: async () => outside,
    save: async (left: unknown[]) => (outside.splice(0, 9, ...(left as [])), true),
  };
  const bus = new EventBus('upgrade-test');
  const refuge = new FileQueueRepository(file as never);
  const opened = (await openDatabase(tables, refuge, { plugin, bus, marks, isIOS }))!;
  const hint = 'phones load these types again; if that is meant, change their columns in installedTables.testing.ts';
  expect(opened.dropped, hint).toEqual([]);
  expect(await plugin.read({ type: 'task', query: [] })).toEqual([expect.objectContaining(row)]);

  const sent: unknown[] = [];
  const send = async (...what: unknown[]) => void sent.push(what);
  const api = { createItem: send, patchItem: send, deleteItem: send } as never;
  const isOn = () => true;
  const queue = new CommandQueue(opened.commands, bus, isOn, isOn);
  for (const type of [ObjectType.TASK, ObjectType.COMMENT])
    new CommandQueueWriteStrategy(api, type, queue, { log() {} });
  await queue.start();
  await expect.poll(() => queue.size()).toBe(0);
  expect(sent).toEqual([
    [{ id: 'n', text: 'without its id' }],
    [
      ['t'],
      [
        { op: 'add', path: '/categoryIds', value: ['a', 'c'] },
        { op: 'add', path: '/assignUsers', value: [] },
        { op: 'add', path: '/title', value: 'Crack' },
      ],
    ],
    [['unknown'], patch.slice(0, 1)],
    [['old']],
    [{ id: 'm', text: 'from outside' }],
  ]);
});
