import { ContainerModule } from 'inversify';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { View } from '~/entities/view/View';
import { ViewType } from '~/entities/view/ViewType';
import type { CafmMark } from '../cafm/CafmFormData';
import type { ViewItem } from '../display/ViewItem';
import { ListViewPresenter } from '../list/ListViewPresenter';
import { CafmFieldPresenter } from './CafmFieldPresenter';
import { ViewDisplayFieldPresenter } from './ViewDisplayFieldPresenter';
import { ViewFieldPresenter } from './ViewFieldPresenter';

interface Page {
  offset: number;
  limit: number;
  filters: string;
}

let stored: ViewItem[];
let isOffline: boolean;
const displays: ListViewPresenter[] = [];

/** Knows one filter, a list of ids. */
const queryService = {
  async getByViewId(_id: string, { offset, limit, filters }: Page) {
    if (isOffline) throw new Error('offline');
    const { ids } = JSON.parse(decodeURIComponent(filters)) as { ids: string[] };
    return stored.filter(({ id }) => ids.includes(id)).slice(offset, offset + limit);
  },
};
const module = new ContainerModule(({ bind }) => {
  bind(ApplicationDiType.IQueryService).toConstantValue(queryService);
  bind(ViewType.List).toDynamicValue(() => {
    displays.push(new ListViewPresenter());
    return displays.at(-1)!;
  });
});
const view = EntityMapper.toDomainEntity(View, {
  id: 'v',
  class: ViewType.List,
  query: { type: 'formInstance', pagination: { offset: 0, limit: 3 } },
  map: '({ id }) => ({ id })',
});
const getView = () => Promise.resolve(view);
const field = { getView, fields: [], autoUpdate: false, onChange: () => {}, onUpdate: () => {} };

beforeAll(() => {
  DiContainer.load(module);
  startDataSide.fill(() => Promise.resolve());
});
afterAll(() => DiContainer.unload(module));

/** "a1 b2" are items a and b with the titles 1 and 2. */
const toItems = (text: string): ViewItem[] => text.split(' ').map(([id, title]) => ({ id: id!, title }));

function makePlace(presenter: { clearView(): void }): HTMLElement {
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(() => {
    presenter.clearView();
    place.remove();
  });
  return place;
}

test.each([
  ['follow their items, and stay without one', 'a1 b1 z1', 'a2 b1', 'a2 b1 z1'],
  ['stay where only the first page has been read', 'a1 b1 c1 d1 e1', 'a2 b2 c2 d2 e2', 'a2 b2 c2 d1 e1'],
  ['stay without a connection', 'a1 b1', undefined, 'a1 b1'],
])('links that are updated by themselves %s', async (_, links, items, expected) => {
  isOffline = !items;
  stored = toItems(items ?? links);
  let updated: readonly ViewItem[] = toItems(links);
  const presenter = new ViewFieldPresenter({
    ...field,
    fields: ['title'],
    autoUpdate: true,
    onUpdate: (update) => (updated = update(updated)),
  });
  presenter.setFieldData(updated);
  await presenter.showView('v', makePlace(presenter), true);
  expect(updated).toEqual(toItems(expected));
});

test('a link that is removed leaves the list at once, and the others stay meanwhile', async () => {
  isOffline = false;
  stored = toItems('a1 b2 c3');
  const presenter = new ViewFieldPresenter(field);
  presenter.setFieldData(stored);
  await presenter.showView('v', makePlace(presenter), true);
  presenter.setFieldData(toItems('a1 c3'));
  expect(displays.at(-1)!.items.map(({ id }) => id)).toEqual(['a', 'c']);
});

test('a form stores what a view in it shows at first, and again after a change of its variables', async () => {
  isOffline = false;
  stored = toItems('a1 b2 c3 d4');
  const onChange = vi.fn();
  const presenter = new ViewDisplayFieldPresenter({ getView, fields: ['title'], onChange });
  presenter.updateView({ ids: ['a', 'b', 'c', 'd'] });
  await presenter.showView('v', makePlace(presenter));
  expect(onChange.mock.calls).toEqual([[[{ title: '1' }, { title: '2' }, { title: '3' }]]]);
  await displays.at(-1)!.requestItems();
  expect(displays.at(-1)!.items).toHaveLength(4);
  expect(onChange).toHaveBeenCalledTimes(1);

  presenter.updateView({ ids: ['d'] });
  await vi.waitFor(() => expect(onChange).toHaveBeenLastCalledWith([{ title: '4' }]));
  isOffline = true;
  presenter.updateView({ ids: ['a'] });
  await vi.waitFor(() => expect(displays.at(-1)!.hasFailed).toBe(true));
  expect(onChange).toHaveBeenCalledTimes(2);
});

test('a drawing stays open with its marks while a colleague replaces it in the form', () => {
  const [first, second] = toItems('a1 b1') as [ViewItem, ViewItem];
  const mark = (id: string) => [{ id }] as CafmMark[];
  const presenter = new CafmFieldPresenter({ getView, document: first, disabled: false, onDelete() {} });
  presenter.setFieldData(first, mark('x'));
  presenter.setIsOpenCafmDialog(true);
  presenter.setFieldData(second, mark('y'));
  expect([presenter.document, presenter.marks]).toEqual([first, mark('x')]);
  presenter.setIsOpenCafmDialog(false);
  presenter.setFieldData(second, mark('y'));
  expect([presenter.document, presenter.marks]).toEqual([second, mark('y')]);
});
