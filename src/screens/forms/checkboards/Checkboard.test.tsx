import { observable, runInAction } from 'mobx';
import { page, userEvent } from 'vitest/browser';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderRoot } from '~/components/root/renderRoot';
import { Checkboard } from './Checkboard';
import type { CheckboardPresenter } from './CheckboardPresenter';

/** Its places "0-2" and "59-39" are empty. */
function makeData(rowCount: number, columnCount: number) {
  const valuesOf = (count: number) => Array.from({ length: count }, (_, index) => ({ id: index, name: `${index}` }));
  const [rows, columns] = [valuesOf(rowCount), valuesOf(columnCount)];
  // Long names make higher rows.
  for (const row of rows.slice(20, 30)) row.name = `${row.name} `.repeat(100);
  return {
    rowDictionary: { name: 'Floor', values: rows },
    columnDictionary: { name: 'Work', values: columns },
    checkboardData: rows.map((_, row) =>
      columns.map((__, column) => (['0-2', '59-39'].includes(`${row}-${column}`) ? undefined : `${row}-${column}`)),
    ),
  };
}

function openBoard(rowCount: number, columnCount: number) {
  const data = observable(makeData(rowCount, columnCount), undefined, { deep: false });
  const presenter = Object.assign(data, { getStatus: (id: string) => ({ id, name: id }), runHooks: vi.fn() });
  const place = document.body.appendChild(document.createElement('div'));
  const unmount = renderRoot(place, <Checkboard presenter={presenter as unknown as CheckboardPresenter} />);
  onTestFinished(() => {
    unmount();
    place.remove();
  });
  return { place, change: (...size: [number, number]) => runInAction(() => Object.assign(data, makeData(...size))) };
}

const focused = () => document.activeElement!.textContent;

test('a large board draws the cells near the view, and the keyboard reaches all', async () => {
  await page.viewport(1000, 600);
  const { place } = openBoard(60, 40);
  await expect.poll(() => place.querySelector('button')).toBeTruthy();
  const board = place.querySelector<HTMLElement>('[data-ui-test=checkboard]')!;
  const cellInView = () => document.elementFromPoint(600, 400)?.closest('td')?.textContent;

  board.querySelector('button')!.focus();
  for (const [key, cell] of [
    ['{Tab}', '0-1'],
    ['{Tab}', '0-3'],
    ['{ArrowLeft}', '0-1'],
    ['{ArrowUp}', '0-1'],
    ['{ArrowDown}', '1-1'],
    ['{End}', '1-39'],
    ['{Tab}', '2-0'],
    ['{Shift>}{Tab}{/Shift}', '1-39'],
    ['{Control>}{End}{/Control}', '59-38'],
    ['{Home}', '59-0'],
    ['{Control>}{Home}{/Control}', '0-0'],
  ] as const) {
    await userEvent.keyboard(key);
    expect(focused(), key).toBe(cell);
  }

  for (const [top, left] of [
    [3000, 3000],
    [1e5, 1e5],
    [2000, 0],
  ] as const) {
    board.scrollTo(left, top);
    await expect.poll(cellInView).toMatch(/\d+-\d+/);
    expect(board.querySelectorAll('button').length).toBeLessThan(500);
  }
  expect(focused(), 'after the user has scrolled away').toBe('0-0');
});

test('cells that come into a board with room for them are drawn', async () => {
  await page.viewport(2000, 600);
  const { place, change } = openBoard(1, 1);
  const count = () => place.querySelectorAll('td button').length;
  await expect.poll(count).toBe(1);
  // The board measures itself after it was drawn.
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  change(1, 10);
  await expect.poll(count).toBe(9);
});
