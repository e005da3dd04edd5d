import { ContainerModule } from 'inversify';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { View } from '~/entities/view/View';
import { FormInstanceDiType } from '~/screens/forms/instances/FormInstanceDiType';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { ViewEvents } from '~/vocabulary/events/entities/ViewEvents';
import type { ShowViewOptions } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { ViewMode } from '../display/ViewMode';
import { ViewUtils } from '../display/ViewUtils';
import { TreeViewPresenter } from '../tree/TreeViewPresenter';
import { ListViewPresenter } from './ListViewPresenter';

type Query = { offset: number; limit: number; filters?: string };

/** A drawn list reads further pages by itself. */
class UndrawnList extends ListViewPresenter {
  protected override render = () => Promise.resolve(() => {});
}

class UndrawnTree extends TreeViewPresenter {
  protected override render = () => Promise.resolve(() => {});
}

const view = EntityMapper.toDomainEntity(View, {
  id: 'v',
  class: 'List',
  query: { type: 'formInstance', pagination: { offset: 5, limit: 3 } },
  forCreate: { type: 'formInstance' },
  map: '({ id, title }) => ({ id, title: { value: title.toUpperCase() } })',
});

let stored: ViewItem[];
let asked: string[];
let answer: (items: ViewItem[], filters?: string) => Promise<unknown>;
let list: ListViewPresenter;

const queryService = {
  getByViewId(_id: string, { offset, limit, filters }: Query) {
    asked.push(`${offset}+${limit}${filters ? ` ${decodeURIComponent(filters)}` : ''}`);
    return answer(stored.slice(offset - 5, offset - 5 + limit), filters);
  },
};
const module = new ContainerModule(
  ({ bind }) => void bind(ApplicationDiType.IQueryService).toConstantValue(queryService),
);

const toItems = (ids: string): ViewItem[] => Array.from(ids, (id) => ({ id, title: id }));
const idsOf = (items: readonly ViewItem[]) => items.map(({ id }) => id).join('');
const shown = () => idsOf(list.items);
const selected = () => idsOf(list.selectedItems);

async function show(options: Partial<ShowViewOptions> = {}): Promise<void> {
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(() => place.remove());
  await list.showView(place, { view, multiple: true, ...options });
}

beforeEach(() => {
  DiContainer.load(module);
  startDataSide.fill(() => Promise.resolve());
  stored = toItems('abcdefgh');
  asked = [];
  answer = (items) => Promise.resolve(items);
  list = new UndrawnList();
});

afterEach(() => {
  list.clearView();
  DiContainer.unload(module);
});

test("pages begin where the view's query does, and end with a short one", async () => {
  await show();
  expect([shown(), list.hasMore()]).toEqual(['abc', true]);
  while (list.hasMore()) await list.requestItems();
  expect([shown(), list.hasMore(), asked]).toEqual(['abcdefgh', false, ['5+3', '8+3', '11+3']]);
});

test('a burst of events is one request for all that is shown; what was deleted leaves the selection', async () => {
  await show({ mode: ViewMode.SWITCHABLE });
  while (list.hasMore()) await list.requestItems();
  list.onClickSelectAll();
  stored = toItems('xabdefgh');
  for (let index = 0; index < 20; index++) Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'a' });
  Broadcast.trig(FormInstanceEvents.onRemove, { c: true });
  expect(selected()).toBe('abdefgh');
  await vi.waitFor(() => expect(shown()).toBe('xabdefgh'));
  expect(asked.filter((page) => page.startsWith('5+'))).toHaveLength(2);
});

test('a document of all items is also about those that are not loaded yet; who has only a selection is told', async () => {
  const [onClickReport, notices] = [vi.fn(), vi.fn()];
  onTestFinished(notify.fill((_variant, text) => notices(text)));
  speakInTests('en');
  await show({ mode: ViewMode.SELECTABLE, onClickReport });
  list.onClickSelectAll();
  // A colleague fills in a form meanwhile.
  stored[0] = { id: 'a', title: 'new' };
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'a' });
  await vi.waitFor(() => expect(list.items[0]).toBe(stored[0]));
  list.generateReportBySelectedItems();
  expect(notices).not.toHaveBeenCalled();
  for (const id of ['b', 'b', 'b']) list.onClickItem(id);
  list.generateReportBySelectedItems();
  expect(onClickReport.mock.calls).toEqual([[{}], [{ ids: ['a', 'c'] }]]);
  list.onClickSelectAll();
  await list.requestItems();
  expect(notices.mock.calls.flat()).toEqual([
    'Selected entries: 2. The others are not selected',
    'Selected entries: 3. The others are not selected',
  ]);
});

test('a late answer to former filters is dropped', async () => {
  let resolveLate = () => {};
  answer = (items, filters) =>
    filters?.includes('slow')
      ? new Promise((resolve) => (resolveLate = () => resolve(toItems('z'))))
      : Promise.resolve(items);
  await show();
  const late = list.updateView(ViewUtils.toViewFilters({ title: 'slow' }));
  await list.updateView(ViewUtils.toViewFilters({ title: 'quick' }));
  resolveLate();
  await late;
  expect([shown(), asked.at(-1)]).toEqual(['abc', '5+3 {"title":"quick"}']);
});

test('without the filter that a view requires, nothing is asked for', async () => {
  list.setIsFilterSelected(false);
  await show();
  expect([shown(), list.isLoading, asked]).toEqual(['', false, []]);
});

test("an item that the view's function cannot handle keeps a row", async () => {
  stored = [{ id: 'a' }, ...toItems('b')];
  await show();
  expect(list.renderItems).toEqual([{ id: 'a' }, expect.objectContaining({ id: 'b', title: { value: 'B' } })]);
});

const SHIFT = { shiftKey: true };
const CTRL = { ctrlKey: true };

test.each<[string, ViewMode, [id: string, keys?: object][], selected: string, isSelecting: boolean]>([
  [
    'Shift begins with one item, and goes on with a range',
    ViewMode.SWITCHABLE,
    [
      ['c', SHIFT],
      ['a', SHIFT],
    ],
    'cab',
    true,
  ],
  ['Ctrl adds and removes', ViewMode.SWITCHABLE, [['a', CTRL], ['c'], ['a']], 'c', true],
  ['the last item taken out ends it', ViewMode.SWITCHABLE, [['a', CTRL], ['a']], '', false],
  ['a picker goes on selecting', ViewMode.SELECTABLE, [['a'], ['a']], '', true],
])('%s', async (_, mode, clicks, expected, isSelecting) => {
  await show({ mode });
  for (const [id, keys] of clicks) list.onClickItem(id, keys);
  expect([selected(), list.selectable]).toEqual([expected, isSelecting]);
});

test('a click with Shift adds its item when the start of the range is no longer listed', async () => {
  await show({ mode: ViewMode.SWITCHABLE });
  list.onClickItem('a', SHIFT);
  stored = toItems('bcdefgh');
  await list.updateView([]);
  for (const id of 'cdc') list.onClickItem(id, SHIFT);
  expect(selected()).toBe('acd');
});

test('a cleared display lists nothing more, and can show another view', async () => {
  list = new ListViewPresenter();
  await show();
  const place = list.scrollableTarget!;
  await vi.waitFor(() => expect(place.textContent).toContain('A'));
  list.clearView();
  expect([place.childElementCount, shown()]).toEqual([0, '']);
  await show();
  expect(shown()).toMatch(/^abc/);
});

test.each([
  ['item closes with its view', () => list.openItemDialog('a'), false, 1],
  ['item stays to ask about its unsaved changes', () => list.openItemDialog('b'), true, 0],
  ['new item closes with its view', () => list.onAddItem(), false, 1],
  ['new item stays to ask about what was entered', () => list.onAddItem(), true, 0],
])('an open %s', async (_, open, hasChanges, closings) => {
  const dialog = { showModal: () => Promise.resolve(), onClose: vi.fn(), isOpening: false, hasChanges };
  const dialogs = new ContainerModule(({ bind }) => {
    bind(FormInstanceDiType.FormInstanceDialogPresenter).toConstantValue(dialog);
    bind(FormInstanceDiType.AddFormInstanceDialogPresenter).toConstantValue(dialog);
  });
  DiContainer.load(dialogs);
  onTestFinished(() => DiContainer.unload(dialogs));
  await show();
  open();
  list.clearView();
  expect(dialog.onClose).toHaveBeenCalledTimes(closings);
});

test('a view that somebody removes says so and is read no more, while the dialog of its item stays open', async () => {
  speakInTests('en');
  const dialog = { showModal: () => Promise.resolve(), onClose: vi.fn(), isOpening: false, hasChanges: false };
  const dialogs = new ContainerModule(
    ({ bind }) => void bind(FormInstanceDiType.FormInstanceDialogPresenter).toConstantValue(dialog),
  );
  DiContainer.load(dialogs);
  onTestFinished(() => DiContainer.unload(dialogs));
  list = new ListViewPresenter();
  await show();
  const place = list.scrollableTarget!;
  await vi.waitFor(() => expect(place.textContent).toContain('A'));
  list.openItemDialog('f');
  const { length } = asked;
  Broadcast.trig(ViewEvents.onRemove, { v: true });
  await list.updateView([]);
  await vi.waitFor(() => expect(place.textContent).toBe('This view is not available'));
  // Loading: an empty list would empty what a form has stored of the items.
  expect([shown(), list.isLoading, asked.length]).toEqual(['', true, length]);
  expect(dialog.onClose).not.toHaveBeenCalled();
});

test('of the dialogs that are opening, only the one that was chosen last appears', async () => {
  let opening: string[] = [];
  const makeDialog = () => {
    let name = 'new item';
    return {
      isOpening: true,
      hasChanges: false,
      showModal: async ({ id = name }) => void opening.push((name = id)),
      onClose: () => void (opening = opening.filter((other) => other !== name)),
    };
  };
  const dialogs = new ContainerModule(({ bind }) => {
    bind(FormInstanceDiType.FormInstanceDialogPresenter).toDynamicValue(makeDialog);
    bind(FormInstanceDiType.AddFormInstanceDialogPresenter).toDynamicValue(makeDialog);
  });
  DiContainer.load(dialogs);
  onTestFinished(() => DiContainer.unload(dialogs));
  await show();
  list.openItemDialog('c');
  list.openItemDialog('d');
  expect(opening).toEqual(['d']);
  list.onAddItem();
  expect(opening).toEqual(['new item']);
  list.openItemDialog('e');
  expect(opening).toEqual(['e']);
});

test.each([
  ['a list', new UndrawnList(), ['5+4', '9+3']],
  ['a tree', new UndrawnTree(), ['5+3 {"parentId":null}', '0+3 {"parentId":"b"}']],
])('what is read of %s after a creation has room for the new item at most once', async (_, display, pages) => {
  const showModal = async ({ onCreate }: { onCreate: (item: object) => void }) => onCreate({ id: 'z' });
  const dialogs = new ContainerModule(
    ({ bind }) =>
      void bind(FormInstanceDiType.AddFormInstanceDialogPresenter).toConstantValue({ showModal, onClose() {} }),
  );
  DiContainer.load(dialogs);
  onTestFinished(() => {
    DiContainer.unload(dialogs);
    display.clearView();
  });
  await display.showView(document.createElement('div'), { view });
  stored = toItems('zabcdefgh');
  display.onAddItem();
  Broadcast.trig(FormInstanceEvents.onCreated, { id: 'z' });
  await vi.waitFor(() => expect(asked).toHaveLength(2));
  if (display instanceof TreeViewPresenter) display.toggle('b');
  else await display.requestItems();
  await vi.waitFor(() => expect(asked.slice(1)).toEqual(pages));
});
