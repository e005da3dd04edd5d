import { createElement } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import { Route } from '~/page-framework/router/Route';
import { renderRoot } from '~/components/root/renderRoot';
import { CheckboardPresenter } from '~/screens/forms/checkboards/CheckboardPresenter';
import { CheckboardScreen } from '~/screens/forms/checkboards/CheckboardScreen';
import type { CheckboardUIController } from '~/screens/forms/checkboards/CheckboardUIController';
import type { UserWithClaims } from '~/server/session/CurrentUser';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import type { Bench } from '../Bench.ts';
import { longestHalt } from '../longestHalt.ts';

const ROWS = 60;
const COLUMNS = 40;
const MANY_ROWS = 200;
const MANY_COLUMNS = 100;
const FRAMES = 60;
const SCROLLED_PX = 40;
const HOOKS = {
  onChange: `({ item }) => ({ ...item, title: _.compact([item.title, item.data.remark]).join(', ') })`,
  canChange: '({ changes }) => ({ value: !!changes })',
  canSave: '({ item }) => ({ value: !!item.data.status })',
  onSave: '({ item }) => item',
};

const valuesOf = (kind: string, count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: `${kind}${index}`, name: `${kind} ${index}` }));
const [rows, columns] = [valuesOf('Floor', MANY_ROWS), valuesOf('Work', MANY_COLUMNS)];
const statuses = ['#38762b', '#b4431d', '#7d6a00'].map((color, index) => ({
  id: `${index}`,
  name: `State ${index}`,
  color,
}));
const dictionaries = [
  { dictionaryType: 'status', values: statuses },
  { dictionaryType: 'rows', name: 'Floor', values: rows },
  { dictionaryType: 'columns', name: 'Work', values: columns },
];

const user = { id: 'u', name: 'Foreman' } as unknown as UserWithClaims;
await hookEvaluator.start();
const hooks = Object.entries(HOOKS).map(([hookType, text]) => ({
  hookType: hookType as HOOK_TYPE,
  hook: () => hookEvaluator.compile(text),
}));

const makeCell = (rowIndex: number, colIndex: number, status = (rowIndex + colIndex) % statuses.length) =>
  new FormInstance(
    {
      id: `${rowIndex}-${colIndex}`,
      formId: 'form',
      title: 'Acceptance',
      data: { status: `${status}`, remark: 'Checked on site with the foreman' },
      metadata: {
        rowIndex,
        colIndex,
        rowElementId: rows[rowIndex]!.id,
        colElementId: columns[colIndex]!.id,
        statusField: 'status',
      },
    },
    user,
    hooks,
  );

const makeCells = (rowCount: number, columnCount: number) =>
  rows.slice(0, rowCount).flatMap((_, row) => columns.slice(0, columnCount).map((__, column) => makeCell(row, column)));

const painted = async () => {
  await new Promise(requestAnimationFrame);
  await new Promise((resolve) => setTimeout(resolve));
};

const place = document.body.appendChild(document.createElement('div'));
location.hash = '#/checkboard/checkboard-id=board';
Route.startRoute();

/** Draws the board from the answers of the server on. The caller ends it. */
async function drawBoard(instances = makeCells(ROWS, COLUMNS)) {
  const controller = {
    getCheckboardById: async () => ({ id: 'board', rowReferenceName: 'rows', columnReferenceName: 'columns' }),
    getDictionariesByIds: async () => dictionaries,
    getFormInstanceByParentId: async () => instances,
    getFormInstancesByIds: async () => [makeCell(0, 0, 1)],
  };
  const presenter = new CheckboardPresenter(() => {}, controller as unknown as CheckboardUIController);
  const unmount = renderRoot(place, createElement(CheckboardScreen, { presenter }));
  const release = presenter.open();
  while (!place.querySelector('td button')) await painted();
  await painted();
  const end = () => {
    release();
    unmount();
  };
  return { presenter, end };
}

/** The same table without styles, components and data. */
async function drawTable(rowCount = ROWS, columnCount = COLUMNS) {
  const cell = '<td><button style="width: 174px; height: 56px">State</button></td>';
  const table = `<table>${`<tr>${cell.repeat(columnCount)}</tr>`.repeat(rowCount)}</table>`;
  place.innerHTML = `<div style="height: 800px; overflow: auto">${table}</div>`;
  await painted();
  return { end: () => place.replaceChildren() };
}

export const board: Bench = {
  name: `a board of ${ROWS} by ${COLUMNS} cells with hooks, painted`,
  limit: 1000,
  run: async () => (await drawBoard()).end(),
  baseline: { name: 'a plain table', run: async () => (await drawTable()).end() },
};

const manyCells = makeCells(MANY_ROWS, MANY_COLUMNS);

export const largeBoard: Bench = {
  name: `the longest halt while a board of ${MANY_ROWS} by ${MANY_COLUMNS} opens`,
  unit: 'ms',
  maxRatio: 1,
  run: () => longestHalt(async () => (await drawBoard(manyCells)).end()),
  baseline: {
    name: 'while a plain table opens',
    run: () => longestHalt(async () => (await drawTable(MANY_ROWS, MANY_COLUMNS)).end()),
  },
};

/** Scrolls down and sideways in turns. Returns the median time of a frame. */
async function scroll({ end }: { end: () => void }): Promise<number> {
  const box = place.querySelector('table')!.parentElement!;
  const frames: number[] = [];
  for (let frame = 0; frame < FRAMES; frame++) {
    const startedAt = performance.now();
    box.scrollBy(frame % 2 ? SCROLLED_PX : 0, frame % 2 ? 0 : SCROLLED_PX);
    await new Promise(requestAnimationFrame);
    frames.push(performance.now() - startedAt);
  }
  end();
  return frames.toSorted((a, b) => a - b)[FRAMES / 2]!;
}

export const scrolling: Bench = {
  name: 'a frame while that board is scrolled',
  unit: 'ms',
  maxRatio: 2,
  run: async () => scroll(await drawBoard()),
  baseline: { name: 'while the plain table is scrolled', run: async () => scroll(await drawTable()) },
};

/** A colleague changes the status of the first cell. Returns how many cells are drawn again. */
async function saveCell(): Promise<number> {
  const { presenter, end } = await drawBoard();
  const first = place.querySelector('td')!;
  const before = first.textContent;
  let drawn = 0;
  const getStatus = presenter.getStatus.bind(presenter);
  presenter.getStatus = (id) => (drawn++, getStatus(id));
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: '0-0' });
  while (first.textContent === before) await painted();
  await painted();
  end();
  return drawn;
}

export const savedCell: Bench = {
  name: 'how many cells are drawn again when one was saved',
  unit: 'cells',
  limit: 2,
  run: saveCell,
  baseline: { name: 'the whole board', run: () => ROWS * COLUMNS },
};
