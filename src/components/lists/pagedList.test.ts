import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { pagedList, type PagedListOptions } from './pagedList';

type Row = { id: string };

const CHANGED = OnlineCheckEvents.checked;
const OFFLINE = { code: NO_CONNECTION_CODE };
const BROKEN = { status: 500 };

const rows = (count: number, prefix = '') => Array.from({ length: count }, (_, id) => ({ id: `${prefix}${id}` }));

async function pass(ms = 0): Promise<void> {
  vi.advanceTimersByTime(ms);
  for (let turn = 0; turn < 10; turn++) await Promise.resolve();
}

/** The server reads its rows when asked, and answers or fails when the test says so. */
function openList(count: number, options?: Partial<PagedListOptions<Row>>) {
  const server = { rows: rows(count) };
  const asked: string[] = [];
  const waiting: { answer: () => void; fail: (failure: unknown) => void }[] = [];
  const list = pagedList<Row>({
    events: [CHANGED],
    read({ offset, limit }) {
      const page = server.rows.slice(offset, offset + limit);
      asked.push(`${limit} from ${offset}`);
      return new Promise((resolve, fail) => waiting.push({ answer: () => resolve(page), fail }));
    },
    ...options,
  });
  async function settle(): Promise<void> {
    for (await pass(200); waiting.length; await pass()) waiting.pop()!.answer();
  }
  async function fail(failure: unknown): Promise<void> {
    await pass(200);
    waiting.pop()!.fail(failure);
    await pass();
  }
  const scroll = () => Promise.all([list.showMore(), settle()]);
  list.open();
  return { list, server, asked, waiting, settle, fail, scroll };
}

let notices: string[];
let stopNoting: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  notices = [];
  stopNoting = notify.fill((_, key) => void notices.push(key));
});

afterEach(() => {
  Broadcast.clean();
  stopNoting();
  vi.useRealTimers();
});

test('whatever is scrolled, changed, failed, restarted and answered in whatever order, each row ends up once and in its place', async () => {
  let seed = 1;
  const below = (count: number) => (seed = (seed * 48271) % 2147483647) % count;
  for (let round = 0; round < 300; round++) {
    const isShown = ({ id }: Row) => round % 2 === 0 || !/[0-6]$/.test(id);
    const { list, server, waiting, settle, scroll } = openList(70, { filter: (page) => page.filter(isShown) });
    const takeAny = () => waiting.splice(below(waiting.length || 1), 1)[0];
    const change = (deleted: number, ...created: Row[]) => {
      server.rows.splice(below(server.rows.length), deleted, ...created);
      Broadcast.trig(CHANGED);
    };
    const steps: ((step: number) => unknown)[] = [
      () => list.showMore(),
      () => list.showMore(),
      () => change(1),
      (step) => change(0, { id: `new ${step}` }),
      (step) => ((server.rows = rows(70, `place ${step}: `)), list.restart()),
      () => takeAny()?.answer(),
      () => takeAny()?.answer(),
      () => takeAny()?.answer(),
      (step) => ((server.rows = rows(70, `filter ${step}: `)), list.reload()),
      () => takeAny()?.fail(OFFLINE),
    ];
    for (let step = 0; step < 30; step++) {
      steps[below(steps.length)]!(step);
      await pass([0, 0, 100, 300][below(4)]);
      expect(new Set(list.items.map(({ id }) => id)).size, `round ${round}`).toBe(list.items.length);
    }
    await settle();
    // A list with no further pages recovers from a failure only when the connection returns.
    if (!list.hasMore()) Broadcast.trig(OnlineCheckEvents.online);
    do await scroll();
    while (list.hasMore());
    expect([list.items, list.isLoading, list.hasFailed], `round ${round}`).toEqual([
      server.rows.filter(isShown),
      false,
      false,
    ]);
    list.close();
  }
});

test('events during a read bring one more read, of all that is shown; the rows stay meanwhile', async () => {
  const { list, server, asked, waiting, settle } = openList(65);
  await settle();
  void list.showMore();
  for (const row of rows(3, 'new ')) {
    server.rows.unshift(row);
    Broadcast.trig(CHANGED);
    await pass(300);
  }
  waiting.pop()!.answer();
  await pass();
  expect([list.items.length, list.isLoading]).toEqual([40, false]);
  await settle();
  expect([asked, list.items]).toEqual([['20 from 0', '20 from 20', '40 from 0'], server.rows.slice(0, 40)]);
});

test('the next page comes soon, however often the rows change while the server is slow', async () => {
  const { list, asked, waiting, settle } = openList(65);
  const change = async () => {
    Broadcast.trig(CHANGED);
    await pass(300);
  };
  await settle();
  for (let count = 0; count < 5; count++) await change();
  void list.showMore();
  for (let count = 0; count < 3; count++) {
    await change();
    waiting.pop()!.answer();
    await pass();
  }
  expect([asked.slice(2), list.items.length]).toEqual([['20 from 0', '40 from 0', '40 from 0'], 40]);
});

test('a row that is removed at once makes the next page skip none', async () => {
  const { list, server, settle, scroll } = openList(65);
  await settle();
  server.rows.shift();
  list.remove(({ id }) => id === '0');
  expect(list.items).toEqual(server.rows.slice(0, 19));
  await scroll();
  expect(list.items).toEqual(server.rows.slice(0, 40));
});

test('a row that has changed in its place, and may no longer be found there, makes the next page skip none', async () => {
  const { list, server, settle, scroll } = openList(65);
  await settle();
  server.rows.shift();
  list.replace([{ id: '0' }]);
  expect(list.items).toEqual(rows(20));
  await scroll();
  expect(list.items).toEqual(server.rows.slice(0, 40));
});

test.each([
  ['the first page', OFFLINE, 0, true, ['system.checkServConn']],
  ['the first page', BROKEN, 0, true, []],
  ['a refresh', BROKEN, 20, true, []],
  ['the next page', BROKEN, 20, false, ['system.errorHttpParse']],
  ['the next page', undefined, 20, false, []],
])('%s fails with %j', async (request, failure, count, hasFailed, shown) => {
  const { list, settle, fail } = openList(65);
  if (request !== 'the first page') await settle();
  if (request === 'a refresh') Broadcast.trig(CHANGED);
  if (request === 'the next page') void list.showMore();
  await fail(failure);
  expect([list.items.length, list.isLoading, list.hasFailed, notices]).toEqual([count, false, hasFailed, shown]);
});

test('restarts in one go send one request, and so do refreshes that have waited, even if it fails', async () => {
  const { list, asked, fail, settle } = openList(65);
  void list.restart();
  void list.reload();
  await pass();
  for (let event = 0; event < 5; event++) void list.refresh();
  await fail(OFFLINE);
  await fail(OFFLINE);
  await settle();
  expect(asked).toEqual(['20 from 0', '20 from 0']);
});

test('a reload that fails leaves the former rows, and no page of the new query is appended to them', async () => {
  const { list, server, settle, fail, scroll } = openList(65);
  await settle();
  server.rows = rows(65, 'filtered ');
  void list.reload();
  await fail(BROKEN);
  await scroll();
  expect([list.items, list.isLoading, list.hasFailed]).toEqual([rows(20), false, true]);
});

test('a request that hangs does not hold up the list after a restart', async () => {
  const { list, server, waiting, settle } = openList(65);
  await settle();
  const more = [list.showMore(), list.showMore()];
  waiting.pop();
  void list.restart();
  await settle();
  await more[1];
  server.rows.shift();
  Broadcast.trig(CHANGED);
  await settle();
  expect(list.items).toEqual(server.rows.slice(0, 20));
});

test.each([
  ['closing', false],
  ['a logout', true],
])('%s forgets the rows; no late answer, event or call brings them back', async (_, isLogout) => {
  const { list, asked, settle, scroll } = openList(65);
  await settle();
  void list.showMore();
  void list.refresh();
  if (isLogout) Broadcast.trig(CalverinEvents.onLogout);
  else list.close();
  Broadcast.trig(CHANGED);
  void list.restart();
  await scroll();
  expect([list.items, asked.length]).toEqual([[], 2]);
});
