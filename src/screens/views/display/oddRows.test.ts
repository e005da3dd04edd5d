import { ContainerModule } from 'inversify';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { View } from '~/entities/view/View';
import { GridViewPresenter } from '../grid/GridViewPresenter';
import { ListViewPresenter } from '../list/ListViewPresenter';
import { TreeViewPresenter } from '../tree/TreeViewPresenter';

const FIELDS = 'caption description icon topChip chips avatar users fields docUrl images parentId isFolder'.split(' ');
const RECORD = Object.fromEntries(
  ['value', 'placeholder', 'color', 'icon', 'name', 'avatar', 'images', 'url'].map((key) => [key, { odd: 7 }]),
);
const VALUES: unknown[] = [null, 7, 'odd', true, RECORD, [null, 7, 'odd', RECORD], { images: [null, 7, RECORD] }];

const toRow = (title: unknown, value: unknown) => ({ ...Object.fromEntries(FIELDS.map((key) => [key, value])), title });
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
const module = new ContainerModule(
  ({ bind }) => void bind(ApplicationDiType.IQueryService).toConstantValue(queryService),
);

beforeAll(() => {
  speakInTests('en');
  DiContainer.load(module);
  startDataSide.fill(() => Promise.resolve());
});
afterAll(() => DiContainer.unload(module));

test.each([
  ['list', 1300, ListViewPresenter],
  ['list', 390, ListViewPresenter],
  ['grid', 1300, GridViewPresenter],
  ['tree', 390, TreeViewPresenter],
])('a value that a %s of %i px cannot draw costs only its own place', async (_, width, Display) => {
  const place = document.body.appendChild(document.createElement('div'));
  place.style.width = `${width}px`;
  const display = new Display();
  onTestFinished(() => {
    display.clearView();
    place.remove();
  });
  const view = EntityMapper.toDomainEntity(View, {
    id: 'v',
    query: { type: 'formInstance', pagination: { offset: 0, limit: 20 } },
    map: '({ row }) => row',
  });
  await display.showView(place, { view });
  const findLost = () => titles.filter((title) => !place.textContent.includes(title));
  await expect.poll(findLost, { timeout: 20_000 }).toEqual([]);
});
