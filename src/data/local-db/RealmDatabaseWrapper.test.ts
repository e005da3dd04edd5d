import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { DatabaseRow, PhoneDatabase } from '~/kernel/bridge/PhoneBridge';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import { type Fields, flag, integer, key, list, record, text, time } from '../core/entity/fields';
import { Sort } from '../core/specification/Sort';
import { SpecificationBuilder } from '../core/specification/SpecificationBuilder';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';
import { Faults } from '../../../local/phone/Faults';
import { LocalDatabase } from '../../../local/phone/LocalDatabase';
import { DatabaseBuilder } from './DatabaseBuilder';
import { DatabaseMarksClass } from './DatabaseMarks';
import { EntityTableDefinition } from './EntityTableDefinition';
import type { DatabaseOptions } from './RealmDatabaseWrapper';
import { RealmUtils } from './RealmUtils';

const FIELDS: Fields = {
  id: key,
  title: text,
  size: integer,
  dueDate: time,
  done: flag,
  users: list(),
  more: record(),
};
const all = SpecificationUtils.findAll();

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => vi.restoreAllMocks());

/** One phone; each call of `start` is a start of the app, perhaps of another version. */
function makePhone() {
  const name = crypto.randomUUID();
  const start = async (
    tables: Record<string, Fields> = { task: FIELDS },
    { isKilled, ...options }: DatabaseOptions & { isKilled?: boolean } = {},
  ) => {
    const faults = new Faults();
    const plugin = new LocalDatabase(name, faults);
    const builder = new DatabaseBuilder();
    for (const [table, fields] of Object.entries(tables)) builder.addTable(new EntityTableDefinition(table, fields));
    const bus = new EventBus('database-test');
    const marks = new DatabaseMarksClass(() => options.plugin ?? plugin);
    const database = builder.build({ plugin, bus, marks, ...options });
    const dropped = await database.init();
    if (!isKilled) await database.keepScheme();
    return { database, faults, plugin, bus, dropped };
  };
  return { start };
}

test('values come back as they were written, and an emptied column is empty', async () => {
  const { database } = await makePhone().start();
  const users = ['a "quoted" name\\', 'b'];
  const given = { id: 'a', title: 12, size: 3, dueDate: 1667479401232, done: false, users, more: { a: { b: '"' } } };
  await database.create('task', [given, { id: 'b', title: 'B', size: 1 }]);
  const changes = { id: 'a', dueDate: null, size: undefined, other: 1 };
  await database.create('task', [changes, { id: 'b', users: null, title: null }]);
  expect(changes.dueDate).toBeNull();
  expect(await database.read('task', all)).toEqual([
    { id: 'b', title: '', size: 1, users: '' },
    { id: 'a', title: '12', size: 3, done: false, users, more: given.more },
  ]);
});

test('a value that another program has stored as another kind costs no row, and one that cannot be read is empty', async () => {
  const { database } = await makePhone().start();
  const given = [
    { id: 'a', title: 'A', dueDate: '2026-12-28T10:00:00Z', size: '12', done: 1 },
    { id: 'b', title: ['B'], dueDate: 1798452000000.5, size: 1e300, done: 'false' },
  ];
  await database.replace('task', given);
  expect(await database.read('task', all, { sort: Sort.asc('id') })).toMatchObject([
    { id: 'a', title: 'A', dueDate: 1798452000000, size: 12, done: true },
    { id: 'b', title: '', dueDate: 1798452000001, done: false },
  ]);
  await database.replace('task', [{ id: 'a', title: 'A', dueDate: 'soon' }]);
  expect((await database.read('task', SpecificationUtils.findById('a')))[0]).not.toHaveProperty('dueDate');
});

test('a link is written with its table, and read from a list', () => {
  const links = [{ field: 'plan', relatedTable: 'plans' }];
  const row = RealmUtils.convertValueToRelatedField({ id: 'a', plan: { id: 'p' } }, links);
  expect(row).toEqual({ id: 'a', plan: { type: 'plans', object: { id: 'p' } } });
  const stored = { id: 'a', plan: [{ id: 'p' }] };
  RealmUtils.restoreRelatedValue(stored, links);
  expect(stored).toEqual({ id: 'a', plan: { id: 'p' } });
});

test('conditions, order and page reach the phone', async () => {
  const { database, plugin } = await makePhone().start();
  const read = vi.spyOn(plugin, 'read');
  const specification = new SpecificationBuilder().field('title').contains('x').field('size').gte(2).asSpecification();
  await database.read('task', specification, { pagination: { limit: 50, offset: 0 }, sort: Sort.dsc('size') });
  await database.read('task', all, { pagination: { limit: 0, offset: 0 } });
  expect(read.mock.calls).toEqual([
    [
      {
        type: 'task',
        query: [
          { operator: 'contains', property: 'title', value: 'x' },
          { operator: 'gte', property: 'size', value: 2 },
        ],
        pagination: { limit: 50, offset: 0 },
        sort: [{ property: 'size', sort: 'DESCENDING' }],
      },
    ],
    [{ type: 'task', query: [] }],
  ]);
});

test('a stop while a column is emptied loses no row', async () => {
  const title = 'A "quoted" name\\';
  for (let nth = 1; ; nth++) {
    const phone = makePhone();
    const { database, faults } = await phone.start();
    await database.create('task', [{ id: 'a', title, dueDate: 5 }]);
    faults.add({ nth, stop: 'before' });
    const isStopped = await Promise.race([
      faults.stopped.then(() => true),
      database.create('task', [{ id: 'a', dueDate: null }]).then(() => false),
    ]);
    const restarted = await phone.start();
    const [row] = await restarted.database.read('task', all);
    expect(row, `stopped before write ${nth}`).toMatchObject({ id: 'a', title });
    if (isStopped) continue;
    expect([nth > 4, row]).toEqual([true, { id: 'a', title }]);
    return;
  }
});

test('a write to another table meanwhile does not bring back what a row held before a column of it was emptied', async () => {
  const { database, plugin } = await makePhone().start({ task: FIELDS, comment: FIELDS });
  await database.create('task', [{ id: 'a', title: 'former', dueDate: 5 }]);
  const remove = plugin.delete.bind(plugin);
  let other: Promise<unknown> | undefined;
  vi.spyOn(plugin, 'delete').mockImplementation((request) => {
    const isDone = remove(request);
    if (request.type === 'REPLACED_ROWS') other ??= database.create('comment', [{ id: 'b', title: 'B' }]);
    return isDone;
  });
  await database.create('task', [{ id: 'a', title: 'latter', dueDate: null }]);
  await other;
  expect(await database.read('task', all)).toEqual([{ id: 'a', title: 'latter' }]);
});

test('a row that an earlier version was emptying comes back', async () => {
  const phone = makePhone();
  const { plugin } = await phone.start();
  const row = { id: 'a', title: 'A "quoted" name' };
  const objects = [{ id: 'task a', table: 'task', row: JSON.stringify(row) }];
  await plugin.create({ type: 'REPLACED_ROWS', objects });
  expect(await (await phone.start()).database.read('task', all)).toEqual([row]);
});

test('a row that was being emptied in a table that an update removes does not keep the database from opening', async () => {
  const phone = makePhone();
  const { plugin } = await phone.start({ task: FIELDS, user: FIELDS });
  await plugin.create({ type: 'REPLACED_ROWS', objects: [{ id: 'user a', table: 'user', row: '{"id":"a"}' }] });
  expect((await phone.start()).dropped).toEqual(['user']);
});

const CHANGED = { ...FIELDS, added: text };

test.each([
  ['a changed and a removed table', { task: CHANGED }, {}, ['user', 'task'], 1],
  ['on an iPhone all of them', { task: CHANGED, user: FIELDS }, { isIOS: true }, ['REPLACED_ROWS', 'task', 'user'], 0],
  ['a new table alone', { task: FIELDS, user: FIELDS, plan: FIELDS }, {}, [], 2],
])('an update of the app drops %s', async (_, tables, options, expected, left) => {
  const phone = makePhone();
  const { database } = await phone.start({ task: FIELDS, user: FIELDS });
  await database.create('user', [{ id: 'u' }]);
  await database.create('task', [{ id: 't' }]);
  const saved: string[] = [];
  const beforeDrop = async (names: readonly string[]) => void saved.push(...names);
  const { dropped, database: next } = await phone.start(tables, { ...options, beforeDrop });
  expect([dropped, saved]).toEqual([expected, expected]);
  const { tablesInfo } = await next.info();
  expect(tablesInfo.reduce((sum, { count }) => sum + count, 0)).toBe(left === 1 ? 0 : left);
});

test.each<[string, Record<string, Fields>, boolean, Record<string, Fields>]>([
  ['an update', { task: CHANGED }, false, { task: CHANGED }],
  ['an update that the next one takes back', { task: CHANGED }, false, { task: FIELDS }],
  ['a start that had a clean to finish', { task: FIELDS }, true, { task: FIELDS }],
])('if the app is killed during %s, the tables are named again', async (_, tables, isUnfinished, next) => {
  const phone = makePhone();
  const { database } = await phone.start();
  if (isUnfinished) await database.marks.beginClean(['REPLACED_ROWS']);
  expect((await phone.start(tables, { isKilled: true })).dropped).toEqual(['task']);
  expect((await phone.start(next)).dropped).toEqual(['task']);
  expect((await phone.start(next)).dropped).toEqual([]);
});

test('an iPhone that could not drop its database tries again at the next start', async () => {
  const phone = makePhone();
  await phone.start();
  const { plugin } = await phone.start();
  const refuse = () => Promise.reject(new Error('the columns differ'));
  const stuck = Object.assign(Object.create(plugin) as PhoneDatabase, { dropDatabase: refuse });
  const isIOS = true;
  stuck.init = (tables) => (tables.some(({ tableName }) => tableName === 'task') ? refuse() : plugin.init(tables));
  await expect(phone.start({ task: CHANGED }, { isIOS, plugin: stuck })).rejects.toThrow('the columns differ');
  expect((await phone.start({ task: CHANGED }, { isIOS })).dropped).toContain('task');
});

test('tables of which nothing is known are dropped', async () => {
  const phone = makePhone();
  const { database } = await phone.start();
  await database.marks.mark('d-schemes').save(null);
  expect((await phone.start()).dropped).toContain('task');
});

test('a phone that cannot merge rows is not used', async () => {
  const phone = makePhone();
  const plugin = new LocalDatabase(crypto.randomUUID(), new Faults());
  const replaceRow = async (rows: { type: string; objects: readonly DatabaseRow[] }) => {
    const query = rows.objects.map(({ id }) => ({ operator: 'eq', property: 'id', value: id }));
    await plugin.delete({ type: rows.type, query: query.slice(0, 1) });
    await plugin.create(rows);
  };
  const forgetful = Object.assign(Object.create(plugin) as PhoneDatabase, { create: replaceRow });
  const bus = new EventBus('database-test');
  const onCorrupted = vi.fn();
  bus.on(DatabaseEvents.dbCorrupted, onCorrupted);
  await expect(phone.start(undefined, { plugin: forgetful, bus })).rejects.toThrow('Database check unsuccessful');
  expect(onCorrupted).toHaveBeenCalledOnce();
});

test('a cleaned database keeps the tables that it is told to', async () => {
  const { database } = await makePhone().start({ task: FIELDS, command: FIELDS });
  for (const table of ['task', 'command']) await database.create(table, [{ id: 'a' }]);
  expect(await Promise.all([database.cleanDatabase(['command']), database.cleanDatabase()])).toEqual([true, true]);
  expect(await Promise.all(['task', 'command'].map((table) => database.count(table)))).toEqual([0, 1]);
});
