import { expect, test } from 'vitest';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import { layOutCells } from './layOutCells';

const ROWS = ['r2', 'r0', 'r1'].map((id) => ({ id }));
const COLUMNS = ['c1', 'c2', 'c0'].map((id) => ({ id }));

/** "12" is the cell of row 1 and column 2; "12:r0c0" names other headings than those indices. */
function cell(text: string) {
  const [place = '', named] = text.split(':');
  const [rowIndex, colIndex] = place.split('').map(Number);
  const [, rowElementId, colElementId] = /(r\d)(c\d)/.exec(named ?? `r${rowIndex}c${colIndex}`)!;
  return { id: text, metadata: { rowIndex, colIndex, rowElementId, colElementId } };
}

/** One line of text for each row: its heading and its cells. */
const draw = (cells: string, rows = ROWS, columns = COLUMNS): string[] => {
  const layout = layOutCells(cells.split(' ').map(cell), rows, columns);
  return [
    layout.columns.map(({ id }) => id),
    ...layout.rows.map(({ id }, row) => [id, ...layout.cells[row]!.map((each) => each ?? '..')]),
  ].map((line) => line.join(' '));
};

test.each([
  [
    'a full board follows its cells, not the order of the dictionaries',
    '00 01 02 10 11 12 20 21 22',
    ['c0 c1 c2', 'r0 00 01 02', 'r1 10 11 12', 'r2 20 21 22'],
  ],
  [
    'holes in the first row, the first column and the middle keep their places',
    '01 02 12 20 22',
    ['c0 c1 c2', 'r0 .. 01 02', 'r1 .. .. 12', 'r2 20 .. 22'],
  ],
  ['a row and a column without cells are not drawn', '00 02 20 22', ['c0 c2', 'r0 00 02', 'r2 20 22']],
  [
    'a row whose value is unknown is not drawn, and moves no other',
    '00 10:r9c0 20 21',
    ['c0 c1', 'r0 00 ..', 'r2 20 21'],
  ],
  ['stray cells beyond the dictionaries are ignored', '00 01 90:r0c0 08:r0c1', ['c0 c1', 'r0 00 01']],
  ['of two cells at one place the later counts', '00 01 00:r1c0', ['c0 c1', 'r1 00:r1c0 01']],
])('%s', (_, cells, drawn) => {
  expect(draw(cells)).toEqual(drawn);
});

test('the last row stays when a value before it was deleted from the dictionary', () => {
  expect(draw('00 10 20', [{ id: 'r2' }, { id: 'r0' }])).toEqual(['c0', 'r0 00', 'r2 20']);
});

test('forms without a place on the board are ignored', () => {
  const items = [
    { id: 'a' },
    { id: 'b', metadata: { rowIndex: -1, colIndex: 0 } },
    { id: 'c', metadata: { colIndex: 0 } },
  ];
  expect(layOutCells(items, ROWS, COLUMNS)).toEqual({ rows: [], columns: [], cells: [] });
});

test('a heading is a text, whatever the dictionary holds', () => {
  const names = [null, 7, { ru: 'Этаж' }, 'Roof'];
  const rows = names.map((name, index) => ({ id: index, name }) as unknown as DictionaryValue);
  const cells = names.map((_, index) => ({
    id: `${index}`,
    metadata: { rowIndex: index, colIndex: 0, rowElementId: index, colElementId: 'c0' },
  }));
  expect(layOutCells(cells, rows, COLUMNS).rows.map(({ name }) => name)).toEqual([undefined, '7', undefined, 'Roof']);
});
