import { expect, test } from 'vitest';
import { IncrementalListClass } from './IncrementalListClass';
import { joinItems } from './joinItems';
import { PagedViewListClass } from './PagedViewListClass';

type Item = { id: number; owner?: { name: string }; items?: { id: number; done?: boolean }[] };

const itemsOf = (count: number): Item[] =>
  Array.from({ length: count }, (_, id) => ({ id, owner: { name: `n${id}` } }));

test('rows come step by step, are changed in place, and go with their data', () => {
  const view: Item[] = [];
  const reports: [number, boolean][] = [];
  const onAllShown = (isAllShown: boolean) => reports.push([view.length, isAllShown]);
  const list = new PagedViewListClass<Item>({ scopeList: view, max: 50, fields: ['id', 'owner.name'], onAllShown });
  const data = itemsOf(120);
  list.setData(data);
  list.showMore();
  const [first] = view;

  list.setData(data.toReversed());
  expect(view).toEqual(data.toReversed().slice(0, 100));
  expect(view[0]).toBe(first);

  list.showMore();
  expect(list.getShowMoreItems()).toHaveLength(20);
  list.showMore();
  expect(list.getShowMoreItems()).toEqual([]);
  list.setData([]);
  expect(reports.map(String)).toEqual(['50,false', '100,false', '100,false', '120,true', '120,true', '0,true']);
});

test('changes reach the data, shown or not; unknown ids and fields are passed over', () => {
  const view: Item[] = [];
  const list = new PagedViewListClass<Item>({ scopeList: view, max: 1, fields: ['id', 'owner'] });
  list.setData(itemsOf(2));
  const owner = { name: 'Ann' };
  list.updateData([0, 1, 7].map((id) => ({ id, owner, items: [] })));
  expect(list.getData()).toEqual([0, 1].map((id) => ({ id, owner })));
  expect(view).toEqual([{ id: 0, owner }]);
});

test('a list of groups takes over changed elements only, and tells of the rows that it drops', () => {
  const dropped: number[] = [];
  const itemStrategy = {
    createItem: (item: Item) => ({ ...item }),
    updateItem: (row: Item, item: Item) => void Object.assign(row, item),
    deleteItem: ({ id }: Item) => void dropped.push(id),
  };
  const list = new IncrementalListClass<Item>({ scopeList: [], itemStrategy });
  list.setData([{ id: 1, items: [{ id: 5 }, { id: 6 }] }, { id: 2 }]);
  list.updateData([{ id: 1, owner: { name: 'Ann' }, items: [{ id: 6, done: true }, { id: 7 }] }]);
  expect(list.getViewList()[0]).toEqual({ id: 1, items: [{ id: 5 }, { id: 6, done: true }] });
  list.clear();
  expect(dropped).toEqual([1, 2]);
});

test.each([
  ['ABC', 'ABC', false, 'ABC'],
  ['AC', 'ABC', true, 'AC'],
  ['ABC', 'AC', true, 'A'],
  ['ABC', 'CBA', true, 'A'],
  ['AB', 'ABCD', true, 'AB'],
  ['AB', '', true, ''],
])('rows %s joined with the data %s', (before, after, isChanged, kept) => {
  const view = before.split('').map((id) => ({ id, isOld: true }));
  const strategy = {
    createItem: ({ id }: { id: string }) => ({ id, isOld: false }),
    isItemsEqual: () => true,
    updateItem() {},
  };
  expect(
    joinItems(
      after.split('').map((id) => ({ id })),
      view,
      strategy,
    ),
  ).toBe(isChanged);
  expect(view.map(({ id }) => id).join('')).toBe(after);
  expect(view.map(({ id, isOld }) => (isOld ? id : '')).join('')).toBe(kept);
});
