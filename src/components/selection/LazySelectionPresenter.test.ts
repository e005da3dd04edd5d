import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Category } from '~/entities/category/Category';
import { busEvent } from '~/vocabulary/eventTable';
import { LazyTreeSelectionPresenter } from './LazyTreeSelectionPresenter';

const CHANGED = busEvent('lazySelectionTestChanged');
const OFFLINE = { code: NO_CONNECTION_CODE };

const category = (name: string, ancestry = '/') => EntityMapper.toDomainEntity(Category, { id: name, name, ancestry });
const namesOf = (items: readonly { name?: string }[]) => items.map(({ name }) => name);

/**
 * A synchronous step of the fake clock: the asynchronous one costs real milliseconds, and there are thousands of steps.
 */
async function pass(ms = 0): Promise<void> {
  for (let turn = 0; turn < 10; turn++) await Promise.resolve();
  vi.advanceTimersByTime(ms);
}

/** Its server answers, or fails, when the test says so. */
class Tree extends LazyTreeSelectionPresenter<Category> {
  onServer = Array.from({ length: 65 }, (_, index) => category(`item ${index}`));
  readonly asked: string[] = [];
  readonly waiting: { answer: () => void; fail: (failure: unknown) => void }[] = [];

  requestItems(): Promise<Category[]> {
    const { offset = 0, limit = 0 } = this.getRequestOptions().pagination!;
    const page = this.matches().slice(offset, offset + limit);
    this.asked.push(`${limit} from ${offset}`);
    return new Promise((resolve, fail) => this.waiting.push({ answer: () => resolve(page), fail }));
  }

  async getFolderById(id: string): Promise<Category | undefined> {
    return this.onServer.find((folder) => folder.id === id);
  }

  matches(): Category[] {
    const place = this.getCurrentAncestry();
    return this.onServer.filter(({ name, ancestry }) => ancestry === place && name.includes(this.searchValue));
  }

  /** Waits for the automatic refresh, then answers all requests, the newest first. */
  async settle(): Promise<void> {
    await pass(400);
    while (this.waiting.length) {
      this.waiting.pop()!.answer();
      await pass();
    }
  }

  async scroll(): Promise<void> {
    void this.onShowMore();
    await this.settle();
  }
}

let tree: Tree;
let notices: string[];
let stopNoting: () => void;

beforeEach(async () => {
  vi.useFakeTimers();
  notices = [];
  stopNoting = notify.fill((_, key) => void notices.push(key));
  tree = new Tree({ defaultTitle: 'All', withSearch: true, updateEvents: CHANGED });
  tree.onOpen();
  await tree.settle();
});

afterEach(() => {
  tree.onClose();
  stopNoting();
  vi.useRealTimers();
});

test('an event during the second page and a failed third one lose and double nothing', async () => {
  void tree.onShowMore();
  tree.onServer.unshift(category('new'));
  Broadcast.trig(CHANGED);
  await tree.settle();

  void tree.onShowMore();
  tree.waiting.pop()!.fail(OFFLINE);
  await pass();
  expect(notices).toEqual(['system.checkServConn']);

  for (let turn = 0; turn < 3; turn++) await tree.scroll();
  expect(tree.asked).toEqual(['20 from 0', '20 from 20', '40 from 0', '20 from 40', '20 from 40', '20 from 60']);
  expect(namesOf(tree.items)).toEqual(namesOf(tree.onServer));
});

test('`offset` and `limit` name the page being read, then the last that has arrived; an event refreshes at once', async () => {
  const paging = () => `${tree.limit} from ${tree.offset}`;
  await tree.scroll();
  await tree.scroll();
  const seen = [paging()];
  Broadcast.trig(CHANGED);
  seen.push(paging());
  await tree.settle();
  seen.push(paging());
  void tree.onShowMore();
  seen.push(paging());
  tree.waiting.pop()!.fail(OFFLINE);
  await pass();
  expect([...seen, paging()]).toEqual(['20 from 40', '60 from 0', '20 from 40', '20 from 60', '20 from 40']);
});

test('whatever is scrolled, typed, changed, failed and answered in whatever order, each entity ends up once and in its place', async () => {
  let seed = 1;
  const below = (count: number) => (seed = (seed * 48271) % 2147483647) % count;
  const takeAny = () => tree.waiting.splice(below(tree.waiting.length || 1), 1)[0];
  const steps = [
    () => void tree.onShowMore(),
    () => void tree.onShowMore(),
    () => Broadcast.trig(CHANGED),
    () => tree.searchViewModel!.onChangeSearchValue(['', 'item', '1', '3'][below(4)]!),
    () => takeAny()?.answer(),
    () => takeAny()?.answer(),
    // Fails a request only once the list has items and more to load: a failed first page is covered by another test.
    () => tree.hasMore() && takeAny()?.fail(OFFLINE),
  ];
  for (let round = 0; round < 100; round++) {
    tree.onClose();
    tree.onOpen();
    await tree.settle();
    for (let step = 0; step < 25; step++) {
      steps[below(steps.length)]!();
      await pass([0, 0, 100, 400][below(4)]);
    }
    await tree.settle();
    for (let turn = 0; turn < 4; turn++) await tree.scroll();
    expect(namesOf(tree.items), `round ${round}`).toEqual(namesOf(tree.matches()));
    expect(tree.isLoading).toBe(false);
  }
});

test('a list that an event has emptied is read from its start the next time', async () => {
  await tree.scroll();
  const all = tree.onServer.splice(0);
  Broadcast.trig(CHANGED);
  await tree.settle();
  tree.onServer = all;
  void tree.updateList();
  await tree.settle();
  expect(namesOf(tree.items)).toEqual(namesOf(all.slice(0, 20)));
});

test('an entity that slips on to the next page without an event is shown once', async () => {
  tree.onServer.unshift(category('new'));
  await tree.scroll();
  expect(namesOf(tree.items)).toEqual(namesOf(tree.onServer.slice(1, 40)));
});

test.each([
  [OFFLINE, ['system.checkServConn']],
  [{ status: 500 }, []],
])('a search that fails with %j leaves the items and ends the loading', async (failure, shown) => {
  tree.searchViewModel!.onChangeSearchValue('3');
  await pass(400);
  tree.waiting.pop()!.fail(failure);
  await tree.scroll();
  expect([tree.items.length, tree.isLoading, notices]).toEqual([20, false, shown]);
});

test('a closed selection takes no late answer and asks nothing', async () => {
  void tree.onShowMore();
  tree.onClose();
  Broadcast.trig(CHANGED);
  await tree.settle();
  expect([tree.items, tree.asked.length]).toEqual([[], 2]);
});

test.each([
  ['to its parent', undefined, 'house', ['floor']],
  ['to the top when the parent is gone', async () => undefined, 'All', ['house']],
  ['nowhere when the parent cannot be read', () => Promise.reject(OFFLINE), 'floor', ['room']],
])('back from a folder leads %s', async (_, readParent, title, names) => {
  tree.onServer = [
    category('house'),
    category('floor', '/house:CATEGORY'),
    category('room', '/house:CATEGORY/floor:CATEGORY'),
  ];
  Broadcast.trig(CHANGED);
  for (let depth = 0; depth < 2; depth++) {
    await tree.settle();
    tree.onSelectFolder(tree.items[0]!);
  }
  await tree.settle();
  if (readParent) tree.getFolderById = readParent;
  await tree.onBackClick();
  await tree.settle();
  expect([tree.getTitle(), namesOf(tree.items), tree.isLoading]).toEqual([title, names, false]);
});
