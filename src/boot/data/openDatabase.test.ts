import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DatabaseMarksClass } from '~/data/local-db/DatabaseMarks';
import { EntityTableDefinition } from '~/data/local-db/EntityTableDefinition';
import { integer, key, text, time } from '~/data/core/entity/fields';
import { BrowserCommands } from '~/data/queue/BrowserCommands';
import { LsQueueRepository } from '~/data/queue/LsQueueRepository';
import { EventBus } from '~/kernel/base/EventBus';
import { localStore } from '~/kernel/storage/localStore';
import { CommandType } from '~/vocabulary/CommandType';
import { Faults } from '../../../local/phone/Faults';
import { LocalDatabase } from '../../../local/phone/LocalDatabase';
import { openDatabase } from './openDatabase';

const REFUGE = 'open-database-test';

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => {
  localStore.remove(REFUGE);
  vi.restoreAllMocks();
});

function makePhone() {
  const faults = new Faults();
  const plugin = new LocalDatabase(crypto.randomUUID(), faults);
  const refuge = new LsQueueRepository(new BrowserCommands(localStore, REFUGE));
  const start = async () => {
    const table = new EntityTableDefinition('task', { id: key, title: text, dueDate: time, size: integer });
    const opened = await openDatabase([table], refuge, {
      plugin,
      bus: new EventBus(REFUGE),
      marks: new DatabaseMarksClass(() => plugin),
    });
    await opened?.database.keepScheme();
    return opened!;
  };
  const readTitles = async () => (await plugin.read({ type: 'task', query: [] })).map(({ id, title }) => [id, title]);
  return { faults, refuge, start, readTitles };
}

const { CREATE, UPDATE } = CommandType;
const makeCommand = (action: CommandType, entityId: string, data: unknown, context = 'task') => {
  return { id: `of ${entityId}`, createdDate: 1, entityId, context, action, data };
};
const add = (path: string, value: unknown) => ({ op: 'add', path, value });

test('unsent changes that no row can take cost neither the database nor the other changes', async () => {
  const { start, refuge, readTitles } = makePhone();
  const { commands } = await start();
  const stored = [
    makeCommand(CREATE, 'a', { title: 'without its id' }),
    makeCommand(CREATE, '', { title: 'refused' }),
    makeCommand(CREATE, 'c', { id: 'c', title: 'sound' }),
    makeCommand(UPDATE, 'd', { ids: ['d'], patch: [add('/title', 'of a type without a table')] }, 'gone'),
  ];
  for (const command of stored) await commands.add(command);
  await refuge.add({ ...makeCommand(CREATE, 'e', {}), id: '' });
  await refuge.add(makeCommand(CREATE, 'f', { id: 'f', title: 'moved' }));

  const { commands: left } = await start();
  expect(await readTitles()).toEqual([
    ['a', 'without its id'],
    ['c', 'sound'],
    ['f', 'moved'],
  ]);
  expect((await left.getAll()).map(({ data }) => (data as { id?: string }).id)).toEqual(['a', '', 'c', undefined, 'f']);
  expect((await refuge.getAll()).map(({ entityId }) => entityId)).toEqual(['e']);
});

test('with a full disk the phone keeps its data and the order of its changes', async () => {
  const { start, faults, readTitles } = makePhone();
  const { commands, database } = await start();
  await database.create('task', [{ id: 'a', title: 'old' }]);
  await commands.add(makeCommand(UPDATE, 'a', { ids: ['a'], patch: [add('/title', 'new')] }));

  faults.isDiskFull = true;
  const opened = await start();
  expect([await readTitles(), await opened.commands.count()]).toEqual([[['a', 'old']], 1]);
  await expect(opened.commands.add(makeCommand(CREATE, 'b', { id: 'b' }))).rejects.toThrow('commandQueue.phoneFull');

  faults.isDiskFull = false;
  await start();
  expect(await readTitles()).toEqual([['a', 'new']]);
});
