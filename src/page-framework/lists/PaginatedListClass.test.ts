import { expect, onTestFinished, test } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { busEvent } from '~/vocabulary/eventTable';
import { showMarkup, textsOf } from '../dom/testMarkup.testing';
import { PaginatedListClass } from './PaginatedListClass';

const CHANGED = busEvent('paginated-test#changed');
const PAGE = 3;

type Item = { id: number };

/**
 * A list whose responses wait until the test releases them. Each holds the source's items at the time of its request.
 */
function makeList(count: number) {
  const source = Array.from({ length: count }, (_, id) => id);
  const waiting: ((isFailed: boolean) => void)[] = [];
  const list = new PaginatedListClass<Item, Item>({ max: PAGE, updateEvsList: [CHANGED] });
  onTestFinished(() => void Broadcast.off(CHANGED));
  list.getItems = (callback, limit, offset) => {
    const page = source.slice(offset, offset + limit).map((id) => ({ id }));
    waiting.push((isFailed) => callback(isFailed ? undefined : page));
  };
  const place = showMarkup('<p kv-watch="repeat(items)"><b kv-watch="escape(id)"></b></p><a class="do-show-more"></a>');
  list.prepareContent(place);
  list.updateList();

  const button = place.find('.do-show-more');
  const answer = (index = 0, isFailed = false) => waiting.splice(index, 1)[0]!(isFailed);
  return {
    source,
    waiting,
    answer,
    more: () => void button.trigger('click'),
    hasMore: () => !button.hasClass('tq-hide'),
    shown: () => textsOf(place, 'b').map(Number),
  };
}

type List = ReturnType<typeof makeList>;

let lastId = 100;
const STEPS: Readonly<Record<string, (list: List) => unknown>> = {
  more: (list) => list.more(),
  answer: (list) => list.answer(),
  'answer the last': (list) => list.answer(-1),
  fail: (list) => list.answer(0, true),
  add: (list) => (list.source.unshift(++lastId), Broadcast.trig(CHANGED)),
  remove: (list) => (list.source.shift(), Broadcast.trig(CHANGED)),
};

function expectToReachTheEnd(list: List): void {
  for (let presses = 0; list.hasMore() && presses < 100; presses++) {
    list.more();
    list.answer();
  }
  expect(list.shown()).toEqual(list.source);
}

test.each<[string, string[], number]>([
  ['a failed page', ['more', 'fail'], 3],
  ['a double click', ['more', 'more', 'answer'], 6],
  ['an event during the second page', ['more', 'add', 'answer', 'answer'], 3],
  ['the same, answered in reverse order', ['more', 'remove', 'answer the last', 'answer'], 3],
  ['two events, answered in reverse order', ['add', 'add', 'answer the last', 'answer'], 3],
  ['a wish for more during a reload', ['add', 'more', 'answer'], 3],
  ['a failed reload', ['more', 'answer', 'remove', 'fail', 'more', 'answer'], 3],
])('after %s, each row stands once and in order, and the end is reached', (_, steps, count) => {
  const list = makeList(10);
  list.answer();
  for (const step of steps) STEPS[step]!(list);
  expect(list.waiting).toEqual([]);
  expect(list.shown()).toEqual(list.source.slice(0, count));
  expectToReachTheEnd(list);
});

test('so it is in any order of events, failures and answers', () => {
  let seed = 7;
  const pick = <Value>(values: readonly Value[]) => values[(seed = (seed * 48271) % 0x7fffffff) % values.length]!;
  const list = makeList(60);
  list.answer();
  for (let round = 0; round < 300; round++) {
    const step = pick(list.waiting.length ? Object.keys(STEPS) : ['more', 'more', 'add', 'remove']);
    STEPS[step]!(list);
    expect(new Set(list.shown()).size).toBe(list.shown().length);
  }
  while (list.waiting.length) list.answer(-1, pick([true, false]));
  expectToReachTheEnd(list);
});

test('an item that slips to the next page unannounced stands once', () => {
  const list = makeList(5);
  list.answer();
  list.source.unshift(99);
  list.more();
  list.answer();
  expect(list.shown()).toEqual([0, 1, 2, 3, 4]);
});
