import { expect, test } from 'vitest';
import { mergeEdits } from './mergeEdits';

type Values = Record<string, unknown>;

test.each<[string, Values, Values, Values, Values]>([
  ['takes over what the user left alone', { a: 1, b: 1 }, { a: 2, b: 1, c: 3 }, { a: 1, b: 9 }, { a: 2, b: 9, c: 3 }],
  ['keeps an edit that was received too', { a: 1 }, { a: 2 }, { a: 3 }, { a: 3 }],
  ['keeps what the user emptied', { a: 1, b: 1, c: 1 }, { a: 2, b: 2, c: 2 }, { a: '', b: undefined }, { a: '' }],
  ['drops what others removed', { a: 1, b: { x: 1 } }, {}, { a: 1, b: { x: 1 } }, {}],
  [
    'merges inside records',
    { at: { city: 'A', street: 'B' } },
    { at: { city: 'C', street: 'B' } },
    { at: { city: 'A', street: 'D' } },
    { at: { city: 'C', street: 'D' } },
  ],
  ['replaces a changed list whole', { a: [1, 2] }, { a: [1, 2, 3] }, { a: [2] }, { a: [2] }],
  [
    'keeps the records that others added to a list in which the user has only changed one',
    { a: [{ id: 'x' }, { id: 'y' }] },
    { a: [{ id: 'x', n: 1 }, { id: 'y' }, { id: 'z' }] },
    { a: [{ id: 'y', n: 2 }, { id: 'x' }] },
    { a: [{ id: 'x', n: 1 }, { id: 'y', n: 2 }, { id: 'z' }] },
  ],
  [
    'replaces a list of records whole to which the user has added one',
    { a: [{ id: 'x' }] },
    { a: [{ id: 'x' }, { id: 'y' }] },
    { a: [{ id: 'x' }, { id: 'z' }] },
    { a: [{ id: 'x' }, { id: 'z' }] },
  ],
  [
    'keeps the order that the user has given to records which nobody else has changed',
    { a: [{ id: 'x' }, { id: 'y' }] },
    { a: [{ id: 'x' }, { id: 'y' }] },
    { a: [{ id: 'y' }, { id: 'x' }] },
    { a: [{ id: 'y' }, { id: 'x' }] },
  ],
  ['keeps an untouched list as received', { a: [1, 2] }, { a: [1, 2, 3] }, { a: [1, 2] }, { a: [1, 2, 3] }],
  ['keeps a record where there was none', { a: null }, { a: null }, { a: { x: 1 } }, { a: { x: 1 } }],
])('%s', (_, base, received, local, merged) => {
  expect(mergeEdits(base, received, local)).toStrictEqual(merged);
});

test('further edits do not reach the received version', () => {
  const received = { at: { city: 'A' }, rows: [{ x: 1 }] };
  const merged = mergeEdits(received, received, received);
  merged.at.city = 'B';
  merged.rows[0]!.x = 2;
  expect(received).toEqual({ at: { city: 'A' }, rows: [{ x: 1 }] });
});
