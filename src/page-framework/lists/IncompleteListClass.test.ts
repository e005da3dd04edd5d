/*
 * Drives the list with answers that the test releases by hand, and reads the drawn rows and the
 * title that counts the rest.
 */
import { expect, test } from 'vitest';
import { showMarkup, textsOf } from '../dom/testMarkup.testing';
import { IncompleteListClass, type IncompleteListParams } from './IncompleteListClass';

type Item = { id?: number; state?: string };

function makeList(params: IncompleteListParams<Item>) {
  // Holds the unanswered requests; `answer` takes the newest one first.
  const waiting: ((items: Item[]) => void)[] = [];
  const list = new IncompleteListClass<Item, Item>({ ...params, getItems: (callback) => waiting.push(callback) });
  list.createScopeItem = ({ id, state = String(id) }) => ({ id, state });
  list.getTotalItemsTitle = (count) => `+${count}`;
  const place = showMarkup(
    '<p kv-watch="repeat(items)"><b kv-watch="escape(state)"></b></p><b kv-watch="escape(totalItems)"></b><i class="n-empty-list"></i>',
  );
  list.prepareContent(place);
  list.onShow();
  /** Frozen, because the list must not mutate an array that belongs to a store. */
  const answer = (count: number) =>
    waiting.pop()!(Object.freeze(Array.from({ length: count }, (_, id) => ({ id }))) as Item[]);
  return { list, place, waiting, answer, shown: () => textsOf(place, 'b').join(' ') };
}

test('a short block keeps its height until the next search, and counts what it leaves out', () => {
  const { list, answer, shown } = makeList({ max: 3, sortField: 'id' });
  const load = (count: number, isSearch = false) => (list.updateList(isSearch), answer(count), shown());
  // Eight items leave three rows and five over. The plain reload with one item fills up to three
  // with placeholders, and the search sets the height anew to its two results.
  expect([load(8, true), load(1), load(2, true)]).toEqual(['7 6 5 +5', '0 fake fake +0', '1 0 +0']);
  // The kept height of two adds no placeholder here, because four items come in.
  list.setMax(1);
  answer(4);
  expect(shown()).toBe('3 +3');
});

test('the newest answer counts, and only it may say that there is nothing', () => {
  const { list, place, answer, shown } = makeList({});
  const saysEmpty = () => !place.find('.n-empty-list').hasClass('tq-hide');
  list.updateList();
  list.updateList();
  expect(saysEmpty()).toBe(false);
  // This answers the second request. The next line answers the first one, whose two items must be
  // ignored.
  answer(0);
  answer(2);
  expect([shown(), saysEmpty()]).toEqual(['+0', true]);
});

test('a reload that was forbidden is made up for', () => {
  const { list, waiting } = makeList({});
  list.disableUpdateList();
  // The refused request is remembered, so enabling updates sends it.
  list.updateList();
  expect(waiting).toHaveLength(0);
  list.enableUpdateList();
  expect(waiting).toHaveLength(1);
});
