import { expect, test } from 'vitest';
import type { QueryElement } from '~/kernel/bridge/PhoneBridge';
import { Faults } from './Faults';
import { LocalDatabase } from './LocalDatabase';

const type = 'task';
const column = (name: string, valueType: string) => ({ name, valueType, type: 'FIELD', attributes: [] });
const columns = [
  column('id', 'String'),
  column('path', 'String'),
  column('size', 'Integer'),
  column('done', 'Boolean'),
];

async function makeDatabase(rows: readonly object[], name = crypto.randomUUID()) {
  const faults = new Faults();
  const database = new LocalDatabase(name, faults);
  await database.init([{ tableName: type, fields: columns }]);
  await database.create({ type, objects: rows as Record<string, unknown>[] });
  return { database, faults, name };
}

const is = (property: string, value: unknown, operator = 'eq'): QueryElement => ({ operator, property, value });
const [and, or, begin, end] = ['and', 'or', 'beginGroup', 'endGroup'].map((operator) => ({ operator }));

const ROWS = [
  { id: 'a', path: '/p1', size: 3, done: true },
  { id: 'b', path: '/p1/x', size: 1, done: false },
  { id: 'c', path: '/p2', size: 2, done: true },
  { id: 'd', path: '/p2' },
];

test.each([
  ['no condition', [], 'abcd'],
  ['side by side', [is('done', true), is('size', 3)], 'a'],
  ['"and" binds before "or"', [is('id', 'd'), or, is('path', '/p1', 'startWith'), and, is('size', 2, 'lt')], 'bd'],
  ['a group', [begin, is('id', 'a'), or, is('id', 'c'), end, is('size', 2, 'lte')], 'c'],
  ['stray "and"', [and, is('done', true), and, and, is('size', 2), and], 'c'],
  ['one of', [is('id', ['c', 'b', 'x'], 'in')], 'bc'],
  ['without a value', [is('size', null)], 'd'],
  ['in either case', [is('path', 'P2', 'contains')], 'cd'],
] as [string, QueryElement[], string][])('a query with %s', async (_, query, ids) => {
  const { database } = await makeDatabase(ROWS);
  const found = await database.read({ type, query, sort: [{ property: 'id', sort: 'ASCENDING' }] });
  expect(found.map(({ id }) => id).join('')).toBe(ids);
  expect(await database.count({ type, query })).toBe(ids.length);
});

test('a page is cut out of the sorted rows', async () => {
  const { database } = await makeDatabase(ROWS);
  const sort = [
    { property: 'path', sort: 'DESCENDING' },
    { property: 'size', sort: 'ASCENDING' },
  ] as const;
  const found = await database.read({ type, query: [], sort, pagination: { offset: 1, limit: 2 } });
  expect(found.map(({ id }) => id)).toEqual(['c', 'b']);
});

test('a half query, a wrong type of value and a full disk are refused, and change nothing', async () => {
  const { database, faults, name } = await makeDatabase(ROWS);
  await expect(database.delete({ type, query: [is('id', 'a'), or!] })).rejects.toThrow();
  await expect(
    database.create({
      type,
      objects: [
        { id: 'a', size: 9 },
        { id: 'b', size: '1' },
      ],
    }),
  ).rejects.toThrow();
  faults.isDiskFull = true;
  for (const size of [7, 8]) {
    await expect(database.create({ type, objects: [{ id: 'a', size }] })).rejects.toEqual({ code: 10 });
  }
  for (const each of [database, new LocalDatabase(name, new Faults())]) {
    expect((await each.read({ type, query: [] })).map(({ size }) => size)).toEqual([3, 1, 2, undefined]);
  }
});

test('writes that overlap are merged, and what was answered survives a restart', async () => {
  const { database, name } = await makeDatabase([]);
  await Promise.all([
    database.create({ type, objects: [{ id: 'a', size: 1, unknown: 1 }] }),
    database.create({ type, objects: [{ id: 'a', done: true }] }),
    database.update({ type, query: [is('size', 1)], data: [{ fieldName: 'path', newValue: '/p' }] }),
  ]);
  const restarted = new LocalDatabase(name, new Faults());
  expect(await restarted.read({ type, query: [] })).toEqual([{ id: 'a', size: 1, done: true, path: '/p' }]);
});

test('many small changes are joined at a restart, and removed rows stay away', async () => {
  const { database, name } = await makeDatabase([{ id: 'kept' }, { id: 'removed' }]);
  for (let size = 0; size < 120; size++) await database.create({ type, objects: [{ id: 'kept', size }] });
  await database.delete({ type, query: [is('id', 'removed')] });
  for (let restarts = 0; restarts < 2; restarts++) {
    const restarted = new LocalDatabase(name, new Faults());
    expect(await restarted.read({ type, query: [] })).toEqual([{ id: 'kept', size: 119 + restarts }]);
    await restarted.create({ type, objects: [{ id: 'kept', size: 120 + restarts }] });
    expect((await restarted.info()).tablesInfo).toEqual([{ type, count: 1 }]);
  }
});
