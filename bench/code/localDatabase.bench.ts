/*
 * Times a read and a write in the local database holding 100,000 tasks, beside a plain way to do
 * the same work. The tasks are made in memory and written once before the benches. They also stay
 * as the list that the read's baseline filters and from which the pages to write are cut. The
 * write's baseline has an IndexedDB store of its own.
 */
import { openDB } from 'idb';
import { AndSpecification } from '~/data/core/specification/AndSpecification';
import {
  BeginGroupSpecification,
  EmptyAndSpecification,
  EmptyOrSpecification,
  EndGroupSpecification,
} from '~/data/core/specification/queryTokens';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import { Sort } from '~/data/core/specification/Sort';
import { DatabaseBuilder } from '~/data/local-db/DatabaseBuilder';
import { DatabaseMarksClass } from '~/data/local-db/DatabaseMarks';
import { EntityTableDefinition } from '~/data/local-db/EntityTableDefinition';
import { Task } from '~/entities/task/Task';
import { EventBus } from '~/kernel/base/EventBus';
import { Faults } from '../../local/phone/Faults.ts';
import { LocalDatabase } from '../../local/phone/LocalDatabase.ts';
import type { Bench } from '../Bench.ts';

const ROWS = 100_000;
const PAGE = 200;
const STATES = ['opened', 'completed', 'verified'];

/**
 * The remainders spread the values: 7919 shares no factor with ROWS, so each createdDate occurs
 * once, while 997 titles serve 100,000 tasks and leave about a hundred to a title for the second
 * sort to order.
 */
const makeTask = (index: number) => ({
  id: `task-${index}`,
  type: 'task',
  ancestry: `/p${index % 40}:PROJECT/f${index % 7}:FOLDER`,
  createdDate: 1_700_000_000_000 + ((index * 7919) % ROWS),
  title: `Crack in the plaster ${(index * 31) % 997}`,
  description: 'To be repaired before the painters come',
  state: STATES[index % STATES.length],
  assignUsers: [`user-${index % 50}`],
  categoryIds: ['plaster', 'walls'],
  important: index % 5 === 0,
});
const tasks = Array.from({ length: ROWS }, (_, index) => makeTask(index));

const plugin = new LocalDatabase('bench-database', new Faults());
const database = new DatabaseBuilder()
  .addTable(new EntityTableDefinition('task', Task.fields))
  .build({ plugin, bus: new EventBus('bench'), marks: new DatabaseMarksClass(() => plugin) });
await database.init();
await database.create('task', tasks);

const plain = await openDB('bench-rows', 1, { upgrade: (db) => void db.createObjectStore('rows', { keyPath: 'id' }) });

const is = (field: string, operator: (typeof Operators)['EQ'], value: unknown) =>
  new FieldSpecification(field, operator, value);
/**
 * The order of the tokens is the meaning: place AND (opened OR important). The prefix /p1 takes in
 * p1 and p10 to p19, and about 12,500 tasks pass the whole condition.
 */
const specification = new AndSpecification();
for (const each of [
  is('ancestry', Operators.STARTS_WITH, '/p1'),
  EmptyAndSpecification(),
  BeginGroupSpecification(),
  is('state', Operators.EQ, 'opened'),
  EmptyOrSpecification(),
  is('important', Operators.EQ, true),
  EndGroupSpecification(),
]) {
  specification.add(each);
}

export const page: Bench = {
  name: 'phone database: 50 of 100,000 tasks by place and state, two sorts',
  limit: 100,
  run: () =>
    database.read('task', specification, {
      pagination: { limit: 50, offset: 0 },
      sort: [Sort.asc('title'), Sort.dsc('createdDate')],
    }),
  baseline: {
    name: 'filter and sort of a list',
    // The filter returns a new array, so the sort in place leaves tasks in their order.
    run: () =>
      tasks
        .filter(({ ancestry, state, important }) => ancestry.startsWith('/p1') && (state === 'opened' || important))
        .sort((a, b) => (a.title < b.title ? -1 : a.title > b.title ? 1 : b.createdDate - a.createdDate))
        .slice(0, 50),
  },
};

let turn = 0;
/**
 * Both sides draw from one counter, so each call gets the next 200 tasks: the first has rows 0 to
 * 199 titled Changed 1, and call 501 starts at row 0 again.
 */
const nextPage = () => {
  const from = (turn++ * PAGE) % ROWS;
  return tasks.slice(from, from + PAGE).map((task) => ({ ...task, title: `Changed ${turn}` }));
};

export const write: Bench = {
  name: 'phone database: 200 tasks written among 100,000',
  limit: 50,
  run: () => database.create('task', nextPage()),
  baseline: {
    name: 'bare IndexedDB',
    async run() {
      const transaction = plain.transaction('rows', 'readwrite');
      // Waiting for done puts the commit into the time, not just the requests.
      await Promise.all([...nextPage().map((row) => transaction.store.put(row)), transaction.done]);
    },
  },
};
