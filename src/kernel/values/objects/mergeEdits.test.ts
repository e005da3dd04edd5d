import { expect, test } from 'vitest';
import { mergeEdits } from './mergeEdits';

type Values = Record<string, unknown>;

const file = (id: string) => ({ id, originalFileName: '' });
const address = (url: string) => ({ url, originalFileName: '' });
const mark = (id: string) => ({ id, points: [] });
const model = (documentId: string, ...ids: number[]) =>
  JSON.stringify({ forgeObjects: ids.map((id) => ({ id })), documentId });
const [u, v, w, x, y, z] = ['0', '1', 'a', 'b', 'c', 'd'].map((digit) => digit.repeat(24));
const ids = { u, v, w, x, y, z };

test.each<[string, Values, Values, Values, Values]>([
  ['takes over what the user left alone', { a: 1, b: 1 }, { a: 2, b: 1, c: 3 }, { a: 1, b: 9 }, { a: 2, b: 9, c: 3 }],
  ['keeps an edit that was received too', { a: 1 }, { a: 2 }, { a: 3 }, { a: 3 }],
  ['keeps what the user emptied', { a: 1, b: 1, c: 1 }, { a: 2, b: 2, c: 2 }, { a: '', b: undefined }, { a: '' }],
  [
    'empties a field that has the name of something in every object',
    { constructor: 'Anna', a: 1 },
    { constructor: 'Anna', a: 2 },
    { a: 1 },
    { a: 2 },
  ],
  [
    'keeps what others have entered where something empty was, which a form leaves out',
    { a: null, b: 1, c: [], d: '' },
    { a: { x: 1 }, b: 1, c: { x: 1 }, d: 'x' },
    { b: 2 },
    { a: { x: 1 }, b: 2, c: { x: 1 }, d: 'x' },
  ],
  ['drops what others removed', { a: 1, b: { x: 1 } }, {}, { a: 1, b: { x: 1 } }, {}],
  [
    'merges inside records',
    { at: { city: 'A', street: 'B' } },
    { at: { city: 'C', street: 'B' } },
    { at: { city: 'A', street: 'D' } },
    { at: { city: 'C', street: 'D' } },
  ],
  [
    'keeps what others have entered in a group that the user has emptied',
    { a: { x: 1 }, b: { x: 1 } },
    { a: { x: 1, y: 1 }, b: { x: 2 } },
    {},
    { a: { y: 1 } },
  ],
  ['replaces a changed list whole', { a: [1, 2] }, { a: [1, 2, 3] }, { a: [2] }, { a: [2] }],
  [
    'leaves out what a colleague has unticked, also if nothing of his is left',
    { data: { a: ['x', 'y'] } },
    { data: {} },
    { data: { a: ['x', 'y', 'z'] } },
    { data: { a: ['z'] } },
  ],
  [
    'keeps equal measurements',
    { data: { a: [5, 6, 9] } },
    { data: { a: [7, 6, 9] } },
    { data: { a: [5, 7, 9] } },
    { data: { a: [7, 7, 9] } },
  ],
  [
    'ticks once what both have ticked',
    { data: { a: ['x'] } },
    { data: { a: ['x', 'z'] } },
    { data: { a: ['z'] } },
    { data: { a: ['z'] } },
  ],
  [
    'keeps the reviewers that others added, where it replaces a choice',
    { reviewers: ['x'], data: { reviewers: ['x'] } },
    { reviewers: ['y'], data: { reviewers: ['y'] } },
    { reviewers: ['z'], data: { reviewers: ['z'] } },
    { reviewers: ['y', 'z'], data: { reviewers: ['z'] } },
  ],
  [
    'keeps what others chose among several',
    { a: [ids.x] },
    { a: [ids.y, ids.w] },
    { a: [ids.x, ids.z] },
    { a: [ids.y, ids.w, ids.z] },
  ],
  [
    'keeps no row as it was saved while the user typed it',
    { a: ['Rust'] },
    { a: ['Rust', 'Cra'] },
    { a: ['Rust', 'Crack'] },
    { a: ['Rust', 'Crack'] },
  ],
  [
    'keeps the order of the contractors',
    { assignUsers: ['x', 'y'] },
    { assignUsers: ['x', 'y', 'z'] },
    { assignUsers: ['y', 'x'] },
    { assignUsers: ['y', 'x'] },
  ],
  [
    'keeps the records that others added to a list in which the user has only changed one',
    { a: [{ id: ids.x }, { id: ids.y }] },
    { a: [{ id: ids.x, n: 1 }, { id: ids.y }, { id: ids.z }] },
    { a: [{ id: ids.y, n: 2 }, { id: ids.x }] },
    { a: [{ id: ids.x, n: 1 }, { id: ids.y, n: 2 }, { id: ids.z }] },
  ],
  [
    'keeps the link that others added beside that of the user, each once, and drops what either removed',
    { a: [ids.x, ids.y, ids.z].map((id) => ({ id })) },
    { a: [ids.y, ids.z, ids.w, ids.u].map((id) => ({ id })) },
    { a: [ids.x, ids.z, ids.w, ids.v].map((id) => ({ id })) },
    { a: [ids.z, ids.w, ids.u, ids.v].map((id) => ({ id })) },
  ],
  [
    'keeps one link where there was one',
    { data: { a: [{ id: ids.x }] } },
    { data: { a: [{ id: ids.y }] } },
    { data: { a: [{ id: ids.z }] } },
    { data: { a: [{ id: ids.z }] } },
  ],
  [
    'keeps what others have ticked and unticked',
    { data: { a: ['x', 'y'], b: [1, 2] } },
    { data: { a: ['y', 'z'], b: [1, 2, 3] } },
    { data: { a: ['x', 'y', 'w'], b: [2] } },
    { data: { a: ['y', 'z', 'w'], b: [2, 3] } },
  ],
  [
    'keeps one choice, and both rows with which two people begin',
    { data: { a: ['x'], e: [null], g: { a: [{}, {}] } } },
    { data: { a: ['y'], b: [1], c: ['Rust'], d: [{ n: 1 }], e: ['Rust'], f: [ids.x], g: { a: [{ n: 1 }, {}] } } },
    {
      data: { a: ['z'], b: [2], c: ['Crack'], d: [{ n: 2 }], e: ['Crack'], f: [ids.y], g: { a: [{ n: 2 }, { n: 3 }] } },
    },
    {
      data: {
        a: ['z'],
        b: [2],
        c: ['Rust', 'Crack'],
        d: [{ n: 1 }, { n: 2 }],
        e: ['Rust', 'Crack'],
        f: [ids.y],
        g: { a: [{ n: 1 }, { n: 2 }, { n: 3 }] },
      },
    },
  ],
  [
    'keeps the prepared rows of a table that only the user has',
    { data: { day: 1, a: [{ of: 'Wall' }, { of: 'Roof' }] } },
    { data: { day: 1, n: 1 } },
    { data: { day: 1, a: [{ of: 'Wall' }, { of: 'Roof', is: 'wet' }] } },
    { data: { day: 1, n: 1, a: [{ of: 'Wall' }, { of: 'Roof', is: 'wet' }] } },
  ],
  [
    'merges the answers in each row of a table, also where rows look alike',
    {
      data: {
        a: [
          { of: 'Wall', is: 'good', at: { m: 1 } },
          { of: 'Roof', is: 'good', photos: [file('x')] },
        ],
        b: [
          { of: 'Chip', is: 'open' },
          { of: 'Chip', is: 'open' },
        ],
        c: ['good', 'bad', 'good'].map((is, index) => ({ no: index + 1, is })),
      },
    },
    {
      data: {
        a: [
          { of: 'Wall', is: 'bad', at: { m: 2 } },
          { of: 'Roof', is: 'good', photos: [file('x'), file('y')] },
        ],
        b: [
          { of: 'Chip', is: 'done' },
          { of: 'Chip', is: 'open' },
        ],
        c: ['good', 'good', 'bad'].map((is, index) => ({ no: index + 1, is })),
      },
    },
    {
      data: {
        a: [
          { of: 'Wall', is: 'good', at: { m: 1, n: 1 } },
          { of: 'Roof', is: 'bad', photos: [file('x'), file('z')] },
        ],
        b: [
          { of: 'Chip', is: 'open', photos: [file('x')] },
          { of: 'Chip', is: 'open' },
        ],
        c: ['good', 'bad', 'good'].map((is, index) => ({ no: index + 1, is, n: 1 })),
      },
    },
    {
      data: {
        a: [
          { of: 'Wall', is: 'bad', at: { m: 2, n: 1 } },
          { of: 'Roof', is: 'bad', photos: [file('x'), file('y'), file('z')] },
        ],
        b: [
          { of: 'Chip', is: 'done', photos: [file('x')] },
          { of: 'Chip', is: 'open' },
        ],
        c: ['good', 'good', 'bad'].map((is, index) => ({ no: index + 1, is, n: 1 })),
      },
    },
  ],
  [
    'keeps the number of rows that differ only in one choice',
    { data: { a: ['open', 'open', 'done'].map((is) => ({ of: 'leak', is })) } },
    { data: { a: ['open', 'done', 'bad'].map((is) => ({ of: 'leak', is })) } },
    { data: { a: ['open', 'bad', 'open'].map((is) => ({ of: 'leak', is })) } },
    { data: { a: ['open', 'bad', 'open'].map((is) => ({ of: 'leak', is })) } },
  ],
  [
    'adds new rows at the end, and drops what either has removed, unless the other has changed it',
    { data: { a: ['Rust', 'Crack', 'Stain', 'Leak'].map((of) => ({ of, at: 'wall' })) } },
    { data: { a: [{ of: 'Rust', at: 'roof' }, ...['Crack', 'Leak', 'Hole'].map((of) => ({ of, at: 'wall' }))] } },
    { data: { a: ['Stain', 'Leak', 'Chip'].map((of) => ({ of, at: 'wall' })) } },
    {
      data: {
        a: [
          { of: 'Rust', at: 'roof' },
          { of: 'Leak', at: 'wall' },
          { of: 'Hole', at: 'wall' },
          { of: 'Chip', at: 'wall' },
        ],
      },
    },
  ],
  [
    'knows a row when others have put theirs before it, or a script has numbered it anew after a removal',
    { data: { a: [{ of: 'Rust' }], b: ['Wall', 'Roof', 'Door'].map((of, index) => ({ no: index + 1, of })) } },
    {
      data: {
        a: [{ of: 'Crack' }, { of: 'Rust' }],
        b: ['Wall', 'Loft', 'Door'].map((of, index) => ({ no: index + 1, of })),
      },
    },
    { data: { a: [{ of: 'Rust', n: 1 }], b: ['Roof', 'Door'].map((of, index) => ({ no: index + 1, of })) } },
    {
      data: {
        a: [{ of: 'Crack' }, { of: 'Rust', n: 1 }],
        b: ['Loft', 'Door'].map((of, index) => ({ no: index + 1, of })),
      },
    },
  ],
  ["keeps everybody's first photo", {}, { a: [file('x')] }, { a: [file('y')] }, { a: [file('x'), file('y')] }],
  [
    'keeps a photo removed',
    { a: ['x', file('y')] },
    { a: ['x', file('y'), 'z'] },
    { a: [file('x')] },
    { a: [file('x'), 'z'] },
  ],
  ['keeps the photo that others added to an emptied field', { a: [file('x')] }, { a: ['x', 'y'] }, {}, { a: ['y'] }],
  ['keeps all photos removed', { a: [file('x')] }, { a: ['x'] }, {}, {}],
  [
    'tells apart files that are known by their addresses',
    { a: [address('x')] },
    { a: [address('x'), address('y')] },
    {},
    { a: [address('y')] },
  ],
  [
    'keeps what others have marked on the same drawing',
    { a: { document: { id: 'd' }, pin: mark('p'), shapes: [mark('x')] } },
    { a: { document: { id: 'd' }, pin: mark('q'), shapes: [mark('x'), mark('y')] } },
    { a: { document: { id: 'd' } } },
    { a: { document: { id: 'd' }, pin: mark('q'), shapes: [mark('y')] } },
  ],
  [
    'never lays marks on another drawing',
    { a: { document: { id: 'd' }, pin: mark('p') } },
    { a: { document: { id: 'e' }, pin: mark('q') } },
    { a: { document: { id: 'd' }, pin: mark('p'), shapes: [mark('x')] } },
    { a: { document: { id: 'd' }, pin: mark('p'), shapes: [mark('x')] } },
  ],
  [
    'keeps the objects that others have picked in the same model',
    { a: model('m', 1, 2) },
    { a: model('m', 1, 2, 3) },
    { a: model('m', 1, 4) },
    { a: model('m', 1, 3, 4) },
  ],
  [
    'replaces the objects of another model',
    { a: model('m', 1) },
    { a: model('n', 2) },
    { a: model('m', 3) },
    { a: model('m', 3) },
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
