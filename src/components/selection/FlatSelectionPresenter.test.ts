import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { SelectFieldWithListViewModel } from '../view-models/SelectFieldWithListViewModel';
import { FlatSelectionPresenter } from './FlatSelectionPresenter';
import { SelectionUtils } from './SelectionUtils';

const WORKS = ['slab', 'cable', 'roof'].map((name) => ({ id: name, name }));

function open(isMultiSelect: boolean, selectedItemIds: string[] = []) {
  const onApply = vi.fn();
  const sortOrders = { fields: ['name'], sort: ['asc'] };
  const presenter = new FlatSelectionPresenter<(typeof WORKS)[0]>({
    isMultiSelect,
    onApply,
    sortOrders,
    withSearch: true,
  });
  const dialog = new SelectFieldWithListViewModel(presenter);
  dialog.setFieldData({ items: WORKS, selectedItemIds });
  dialog.open();
  onTestFinished(() => dialog.close());
  vi.advanceTimersByTime(100);
  const shown = () => presenter.itemsToRender.map(({ name, isSelected }) => (isSelected ? `+${name}` : name)).join(' ');
  const type = (text: string, pauseMs: number) => {
    presenter.searchViewModel!.onChangeSearchValue(text);
    vi.advanceTimersByTime(pauseMs);
  };
  return { presenter, onApply, shown, type };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('several choices are reported in their order, outlast a search, and go with the closing', () => {
  const { presenter, onApply, shown, type } = open(true, ['roof']);
  expect(shown()).toBe('cable +roof slab');
  type(' AB ', 400);
  for (const id of ['slab', 'cable', 'slab']) presenter.onSelectItem({ id });
  expect(shown()).toBe('+cable slab');

  presenter.onApply();
  expect(onApply.mock.calls).toEqual([[['roof', 'cable']]]);
  expect(presenter).toMatchObject({ isOpen: false, items: [], selectedItemsIds: [], searchValue: '' });
});

test('a single choice is reported at once, and the selection stays open', () => {
  const { presenter, onApply } = open(false, ['roof']);
  presenter.onSelectItem({ id: 'slab' });
  expect(onApply.mock.calls).toEqual([[['slab']]]);
  expect(presenter.isOpen).toBe(true);
});

test('a search waits for a pause in the typing, and none comes after its text is gone', () => {
  const { presenter, shown, type } = open(false);
  const search = vi.spyOn(presenter, 'updateListBySearchValue');
  for (const text of ['r', 'ro', 'roo']) type(text, 200);
  vi.advanceTimersByTime(200);
  expect(shown()).toBe('roof');
  type('r', 200);
  type('', 1000);
  expect(shown()).toBe('cable roof slab');
  expect(search.mock.calls).toEqual([['roo']]);
});

test('items that change during a search are searched too', () => {
  const { presenter, shown, type } = open(false);
  type('ab', 400);
  presenter.addOrUpdateItem({ id: 'roof', name: 'gable' });
  presenter.addOrUpdateItem({ id: 'new', name: 'abutment' });
  presenter.deleteItems(['slab']);
  vi.advanceTimersByTime(400);
  expect(shown()).toBe('abutment cable gable');
  expect(presenter.items.map(({ id }) => id)).toEqual(['cable', 'roof', 'new']);
});

test('all below a folder is found, but nothing below what is no folder', () => {
  const items = [
    { id: 'sheet' },
    { id: 'plan', childrenIds: ['sheet'] },
    { id: 'floor', isFolder: true, childrenIds: ['plan', 'gone'] },
    { id: 'house', parentId: 'site', isFolder: true, childrenIds: ['floor'] },
    { id: 'other' },
  ];
  const found = SelectionUtils.getItemsWithChildrenByParentId('site', items);
  expect(found.map(({ id }) => id)).toEqual(['plan', 'floor', 'house']);
});
