import { ContainerModule } from 'inversify';
import type { ReactElement } from 'react';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { startDataSide } from '~/kernel/ports/startDataSide';
import type { UserWithClaims } from '~/server/session/CurrentUser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import { View } from '~/entities/view/View';
import { ViewType } from '~/entities/view/ViewType';
import { Route } from '~/page-framework/router/Route';
import { renderRoot } from '~/components/root/renderRoot';
import { CheckboardPresenter } from '~/screens/forms/checkboards/CheckboardPresenter';
import { CheckboardScreen } from '~/screens/forms/checkboards/CheckboardScreen';
import type { CheckboardUIController } from '~/screens/forms/checkboards/CheckboardUIController';
import { CafmViewPresenter } from './cafm/CafmViewPresenter';
import type { ViewDisplayItemsPresenter } from './display/ViewDisplayItemsPresenter';
import { ViewField } from './fields/ViewField';
import { GridViewPresenter } from './grid/GridViewPresenter';
import { ListViewPresenter } from './list/ListViewPresenter';
import { DialogViewManager } from './picker/DialogViewManager';
import { TreeViewPresenter } from './tree/TreeViewPresenter';

const FIELDS = 'caption description icon topChip chips avatar users fields docUrl images parentId isFolder pin shapes';
const RECORD = Object.fromEntries(
  ['value', 'placeholder', 'color', 'icon', 'name', 'avatar', 'images', 'url'].map((key) => [key, { odd: 7 }]),
);
const VALUES: unknown[] = [null, 7, 'odd', true, RECORD, [null, 7, 'odd', RECORD], { images: [null, 7, RECORD] }];

const toRow = (title: unknown, value: unknown) => ({
  ...Object.fromEntries(FIELDS.split(' ').map((key) => [key, value])),
  title,
});
const titles = VALUES.map((_, index) => `Title ${index}`);
const rows = [
  ...VALUES.map((value) => toRow(value, undefined)),
  ...VALUES.map((value, index) => toRow({ value: titles[index] }, value)),
];
const items = [null, ...rows.map((row, index) => ({ id: `${index}`, row }))];
const queryService = {
  getByViewId: async (_id: string, { offset, limit }: { offset: number; limit: number }) =>
    items.slice(offset, offset + limit),
};
const view = EntityMapper.toDomainEntity(View, {
  id: 'v',
  class: ViewType.List,
  query: { type: 'formInstance', pagination: { offset: 0, limit: 20 } },
  map: '({ row }) => row',
});
const module = new ContainerModule(({ bind }) => {
  bind(ApplicationDiType.IQueryService).toConstantValue(queryService);
  bind(ViewType.List).toDynamicValue(() => new ListViewPresenter());
});

/** The engine of the drawing has tests of its own. */
vi.mock('./cafm/Cafm', () => ({ Cafm: () => null }));

beforeAll(() => {
  speakInTests('en');
  DiContainer.load(module);
  startDataSide.fill(() => Promise.resolve());
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: async () => view } as never);
});
afterAll(() => DiContainer.unload(module));

/** Returns what the user can read. */
type Read = () => string | Promise<string>;
type Show = (place: HTMLElement) => Read | Promise<Read>;

const readPage = () => document.body.textContent;

const display =
  (Display: new () => ViewDisplayItemsPresenter): Show =>
  async (place) => {
    const presenter = new Display();
    onTestFinished(() => presenter.clearView());
    await presenter.showView(place, { view });
    return readPage;
  };

const draw =
  (content: ReactElement): Show =>
  (place) => {
    onTestFinished(renderRoot(place, content));
    return readPage;
  };

const field = { schema: { viewId: 'v', multiple: true }, idSchema: { $id: 'f' }, options: async () => view };
const nothing = () => {};

/** A tap on a pin shows the card of its item. */
async function showDrawing(place: HTMLElement): Promise<Read> {
  const drawing = new CafmViewPresenter();
  onTestFinished(() => drawing.clearView());
  await drawing.showView(place, { view }, [{ inSidebar: true, params: { floor: [{ id: 'floor', src: 'floor' }] } }]);
  return async () => {
    let cards = '';
    for (const { id } of drawing.items) {
      drawing.setFocusedId(id);
      await new Promise(requestAnimationFrame);
      cards += readPage();
    }
    return cards;
  };
}

/** Its columns have the titles, while the names of its rows, the statuses and what is stored are odd. */
function showBoard(place: HTMLElement): Read {
  const odd = VALUES.map((name, index) => ({ id: index, name, color: name }));
  const cells = VALUES.flatMap((value, row) =>
    titles.map((_, column) => {
      const metadata = { rowIndex: row, colIndex: column, rowElementId: row, colElementId: column, statusField: 's' };
      return new FormInstance({ id: `${row} ${column}`, data: { s: value }, metadata }, {} as UserWithClaims);
    }),
  );
  const controller = {
    getCheckboardById: async () => ({ id: 'board', rowReferenceName: 'rows', columnReferenceName: 'columns' }),
    getDictionariesByIds: async () => [
      { dictionaryType: 'rows', name: 'Rows', values: [null, ...odd] },
      { dictionaryType: 'columns', name: 'Columns', values: titles.map((name, id) => ({ id, name })) },
      { dictionaryType: 'status', values: [null, ...odd] },
    ],
    getFormInstanceByParentId: async () => cells,
  };
  location.hash = '#/checkboard/checkboard-id=board';
  Route.startRoute();
  const presenter = new CheckboardPresenter(nothing, controller as unknown as CheckboardUIController);
  onTestFinished(presenter.open());
  onTestFinished(renderRoot(place, <CheckboardScreen presenter={presenter} />));
  return readPage;
}

const PLACES: Readonly<Record<string, Show>> = {
  list: display(ListViewPresenter),
  grid: display(GridViewPresenter),
  tree: display(TreeViewPresenter),
  drawing: showDrawing,
  picker: draw(<DialogViewManager isOpen viewId="v" multiple values={[]} onApply={nothing} onClose={nothing} />),
  'form field': draw(
    <ViewField
      {...field}
      formData={[{ id: '0', title: 7 }]}
      onChange={nothing}
      onUpdate={nothing}
      onBlur={nothing}
      onFocus={nothing}
    />,
  ),
  board: showBoard,
};

test.each(Object.keys(PLACES).flatMap((name) => [390, 1300].map((width) => [name, width] as const)))(
  'a value that a %s on %i px cannot draw costs only its own place',
  async (name, width) => {
    await page.viewport(width, 800);
    const place = document.body.appendChild(document.createElement('div'));
    onTestFinished(() => place.remove());
    const read = await PLACES[name]!(place);
    const findLost = async () => {
      const text = await read();
      return titles.filter((title) => !text.includes(title));
    };
    await expect.poll(findLost).toEqual([]);
  },
);
