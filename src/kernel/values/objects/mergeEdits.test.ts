import { expect, test } from 'vitest';
import { mergeEdits } from './mergeEdits';

type Values = Record<string, unknown>;

const file = (id: string) => ({ id, originalFileName: '' });
const address = (url: string) => ({ url, originalFileName: '' });
const mark = (id: string) => ({ id, points: [] });
const defect = (no: number, of: string, at: string, is: string) => ({ no, of, at, is });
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
    'keeps all rows and answers of a table in which people or a script have given ids, some twice',
    {
      data: {
        a: [
          { id: '1', x: 1 },
          { id: '1', x: 2 },
        ],
        b: [{ id: 1, x: 1 }],
        c: [{ id: 'D-1', x: 1 }, { id: 'D-2' }],
      },
    },
    {
      data: {
        a: [{ id: '1', x: 1 }, { id: '1', x: 2 }, { id: '2' }],
        b: [
          { id: 1, x: 1 },
          { id: 2, x: 2 },
        ],
        c: [{ id: 'D-1', x: 1, y: 1 }, { id: 'D-2' }],
      },
    },
    {
      data: {
        a: [
          { id: '1', x: 1 },
          { id: '1', x: 3 },
        ],
        b: [
          { id: 1, x: 1 },
          { id: 2, x: 3 },
        ],
        c: [{ id: 'D-1', x: 2 }, { id: 'D-2' }],
      },
    },
    {
      data: {
        a: [{ id: '1', x: 1 }, { id: '1', x: 3 }, { id: '2' }],
        b: [
          { id: 1, x: 1 },
          { id: 2, x: 3 },
          { id: 2, x: 2 },
        ],
        c: [{ id: 'D-1', x: 2, y: 1 }, { id: 'D-2' }],
      },
    },
  ],
  [
    'keeps what others have ticked and unticked',
    { data: { a: ['x', 'y'], b: ['x', 'y'], c: [1, 2] } },
    { data: { a: ['y', 'z'], b: ['y', 'z'], c: [1, 2, 3] } },
    { data: { a: ['x', 'y', 'w'], b: ['y', 'w'], c: [2] } },
    { data: { a: ['y', 'w', 'z'], b: ['y', 'w', 'z'], c: [2, 3] } },
  ],
  [
    'keeps one choice, and both rows with which two people begin',
    { data: { a: ['x'] } },
    { data: { a: ['y'], b: [1], c: ['Rust'], d: [{ n: 1 }], e: [ids.x] } },
    { data: { a: ['z'], b: [2], c: ['Crack'], d: [{ n: 2 }], e: [ids.y] } },
    { data: { a: ['z'], b: [2], c: ['Crack', 'Rust'], d: [{ n: 2 }, { n: 1 }], e: [ids.y] } },
  ],
  [
    'keeps the rows that others have added and removed, and merges one that both have changed',
    { data: { a: [{ at: 1 }, { at: 2, of: 'x', n: 1 }, { at: 3, of: 'x' }, { at: 4 }] } },
    { data: { a: [{ at: 1 }, { at: 2, of: 'x', n: 1, photos: [file('x')] }, { at: 5, of: 'x' }] } },
    { data: { a: [{ at: 1 }, { at: 2, of: 'x', n: 2 }, { at: 3, of: 'x', n: 3 }, { at: 4 }, { at: 6 }] } },
    {
      data: {
        a: [
          { at: 1 },
          { at: 2, of: 'x', n: 2, photos: [file('x')] },
          { at: 3, of: 'x', n: 3 },
          { at: 6 },
          { at: 5, of: 'x' },
        ],
      },
    },
  ],
  [
    'knows the rows that a script numbers anew when one is removed',
    { data: { a: ['Wall', 'Roof', 'Door'].map((of, index) => ({ no: `${index + 1}.`, of, unit: 'm', done: true })) } },
    { data: { a: ['Wall', 'Loft', 'Door'].map((of, index) => ({ no: `${index + 1}.`, of, unit: 'm', done: true })) } },
    { data: { a: ['Roof', 'Door'].map((of, index) => ({ no: `${index + 1}.`, of, unit: 'm', done: true })) } },
    { data: { a: ['Loft', 'Door'].map((of, index) => ({ no: `${index + 1}.`, of, unit: 'm', done: true })) } },
  ],
  [
    'knows the numbered rows of a list in which two people have added some, and no script has run since',
    { data: { a: ['Wall', 'Roof'].map((of, index) => ({ no: index + 1, of })) } },
    {
      data: {
        a: [
          { no: 1, of: 'Door' },
          { no: 2, of: 'Loft' },
          { no: 3, of: 'Roof' },
          { no: 1, of: 'Wall' },
        ],
      },
    },
    {
      data: {
        a: [
          { no: 1, of: 'Wall' },
          { no: 2, of: 'Roof', n: 1 },
        ],
      },
    },
    {
      data: {
        a: [
          { no: 1, of: 'Wall' },
          { no: 3, of: 'Roof', n: 1 },
          { no: 1, of: 'Door' },
          { no: 2, of: 'Loft' },
        ],
      },
    },
  ],
  [
    'keeps one row that two people edit, although one of them has removed the row before it',
    { data: { a: [defect(1, 'Wall', 'A', 'open'), defect(2, 'Roof', 'B', 'open')] } },
    { data: { a: [{ ...defect(1, 'Wall', 'A', 'open'), n: 1 }, defect(2, 'Roof', 'C', 'open')] } },
    { data: { a: [defect(1, 'Roof', 'B', 'done'), defect(2, 'Door', 'A', 'open')] } },
    {
      data: {
        a: [
          defect(1, 'Roof', 'C', 'done'),
          defect(2, 'Door', 'A', 'open'),
          { ...defect(1, 'Wall', 'A', 'open'), n: 1 },
        ],
      },
    },
  ],
  [
    'keeps one row that two people edit among rows that share all but a name, or everything',
    { data: { a: ['Dor', 'Roof'].map((of) => ({ of, unit: 'm', is: 'open' })), b: [{ unit: 'm' }, { unit: 'm' }] } },
    {
      data: {
        a: ['Door', 'Roof'].map((of) => ({ of, unit: 'm', is: 'open' })),
        b: [{ unit: 'm', n: 1 }, { unit: 'm' }],
      },
    },
    {
      data: {
        a: [
          { of: 'Dor', unit: 'm', is: 'done' },
          { of: 'Roof', unit: 'm', is: 'open' },
        ],
        b: [{ unit: 'm', m: 1 }, { unit: 'm' }],
      },
    },
    {
      data: {
        a: [
          { of: 'Door', unit: 'm', is: 'done' },
          { of: 'Roof', unit: 'm', is: 'open' },
        ],
        b: [{ unit: 'm', n: 1, m: 1 }, { unit: 'm' }],
      },
    },
  ],
  [
    'keeps an answer in its row, although another row now has what only this one had',
    {
      data: {
        a: [defect(1, 'Door', '1', 'good'), defect(1, 'Door', '2', 'bad'), defect(1, 'Gate', '1', 'good')],
        b: ['good', 'bad', 'good'].map((is, index) => ({ no: index + 1, is })),
      },
    },
    {
      data: {
        a: [defect(1, 'Door', '1', 'good'), defect(1, 'Door', '2', 'good'), defect(1, 'Gate', '1', 'bad')],
        b: ['good', 'good', 'bad'].map((is, index) => ({ no: index + 1, is })),
      },
    },
    {
      data: {
        a: [defect(1, 'Door', '1', 'good'), { ...defect(1, 'Door', '2', 'bad'), n: 1 }, defect(1, 'Gate', '1', 'good')],
        b: [
          { no: 1, is: 'good' },
          { no: 2, is: 'bad', n: 1 },
          { no: 3, is: 'good' },
        ],
      },
    },
    {
      data: {
        a: [defect(1, 'Door', '1', 'good'), { ...defect(1, 'Door', '2', 'good'), n: 1 }, defect(1, 'Gate', '1', 'bad')],
        b: [
          { no: 1, is: 'good' },
          { no: 2, is: 'good', n: 1 },
          { no: 3, is: 'bad' },
        ],
      },
    },
  ],
  [
    'keeps an answer in its row when others have added one that looks like it before, save for its number',
    { data: { a: [{ no: 1, unit: 'm' }] } },
    {
      data: {
        a: [
          { no: 1, unit: 'm', n: 1 },
          { no: 2, unit: 'm' },
        ],
      },
    },
    { data: { a: [{ no: 1, unit: 'm', is: 'bad' }] } },
    {
      data: {
        a: [
          { no: 1, unit: 'm', is: 'bad', n: 1 },
          { no: 2, unit: 'm' },
        ],
      },
    },
  ],
  [
    'keeps the same answer that two people give in two numbered rows',
    { data: { a: [{ no: 1 }, { no: 2 }, { no: 3 }] } },
    { data: { a: [{ no: 1 }, { no: 2, n: 1 }, { no: 3, m: 1 }] } },
    { data: { a: [{ no: 1, m: 1 }, { no: 2, m: 1 }, { no: 3 }] } },
    {
      data: {
        a: [
          { no: 1, m: 1 },
          { no: 2, m: 1, n: 1 },
          { no: 3, m: 1 },
        ],
      },
    },
  ],
  [
    'keeps one row of a form that two people fill in further',
    { data: { a: [{ of: 'x' }, { photos: [file('a')] }, { at: { m: 1 } }] } },
    {
      data: {
        a: [{ of: 'x', n: 1 }, { photos: [file('a'), file('b')] }, { at: { m: 1, n: 1 } }],
      },
    },
    {
      data: {
        a: [{ of: 'x', m: 1 }, { photos: [file('a'), file('c')] }, { at: { m: 1, k: 1 } }],
      },
    },
    {
      data: {
        a: [{ of: 'x', n: 1, m: 1 }, { photos: [file('a'), file('b'), file('c')] }, { at: { m: 1, n: 1, k: 1 } }],
      },
    },
  ],
  [
    'keeps one row when one person adds to its text and another answers it, but two when both add, or when it was replaced',
    { data: { a: ['Rust', 'Crack'].map((of) => ({ of, is: 'open' })), b: [{ of: 'Flat 1' }], c: [{ of: 'Rust' }] } },
    {
      data: {
        a: [
          { of: 'Rust', is: 'done' },
          { of: 'Crack, 2 m', is: 'open' },
        ],
        b: [{ of: 'Flat 1', n: 1 }],
        c: [{ of: 'Rust, 2 m' }],
      },
    },
    {
      data: {
        a: [
          { of: 'Still there: Rust!', is: 'open' },
          { of: 'Crack', is: 'done' },
        ],
        b: [{ of: 'Flat 12' }],
        c: [{ of: 'Rust, 3 m' }],
      },
    },
    {
      data: {
        a: [
          { of: 'Still there: Rust!', is: 'done' },
          { of: 'Crack, 2 m', is: 'done' },
        ],
        b: [{ of: 'Flat 12' }, { of: 'Flat 1', n: 1 }],
        c: [{ of: 'Rust, 3 m' }, { of: 'Rust, 2 m' }],
      },
    },
  ],
  [
    'keeps rows apart if only the status of one has the same words as that of the other, and more',
    {
      data: {
        a: ['Rust', 'Crack'].map((of) => ({ of, is: 'done' })),
        b: [{ of: 'Rust', is: 'done' }],
        c: [{ of: 'Rust', is: 'done' }],
      },
    },
    {
      data: {
        a: [
          { of: 'Rust', is: 'done' },
          { of: 'Door', is: 'not done' },
        ],
        b: [
          { of: 'Leak', is: 'not done' },
          { of: 'Door', is: 'done' },
        ],
        c: [{ of: 'Door', is: 'not done' }],
      },
    },
    {
      data: {
        a: [
          { of: 'Rust', is: 'done' },
          { of: 'Crack', is: 'done', n: 1 },
        ],
        b: [{ of: 'Crack', is: 'not done' }],
        c: [{ of: 'Rust', is: 'done', n: 1 }],
      },
    },
    {
      data: {
        a: [
          { of: 'Rust', is: 'done' },
          { of: 'Crack', is: 'done', n: 1 },
          { of: 'Door', is: 'not done' },
        ],
        b: [
          { of: 'Crack', is: 'not done' },
          { of: 'Leak', is: 'not done' },
          { of: 'Door', is: 'done' },
        ],
        c: [
          { of: 'Rust', is: 'done', n: 1 },
          { of: 'Door', is: 'not done' },
        ],
      },
    },
  ],
  [
    'keeps one row that two people fill in, although a script then gives it what another row had',
    {
      data: {
        a: [
          { of: 'x', n: 1, sum: 1, is: 'begun' },
          { of: 'y', sum: 0, is: 'empty' },
        ],
      },
    },
    {
      data: {
        a: [
          { of: 'x', n: 1, sum: 1, is: 'begun' },
          { of: 'y', n: 1, sum: 1, is: 'begun' },
        ],
      },
    },
    {
      data: {
        a: [
          { of: 'x', n: 1, sum: 1, is: 'begun' },
          { of: 'y', m: 1, sum: 1, is: 'begun' },
        ],
      },
    },
    {
      data: {
        a: [
          { of: 'x', n: 1, sum: 1, is: 'begun' },
          { of: 'y', n: 1, m: 1, sum: 1, is: 'begun' },
        ],
      },
    },
  ],
  [
    'keeps one row when an amount changes with its sum, while somebody else notes something there or changes what the sums are made of',
    {
      data: {
        a: [
          { of: 'x', n: 1, price: 100, sum: 100 },
          { of: 'y', n: 2, price: 100, sum: 200 },
        ],
        b: [{ of: 'x', n: 11, sum: 11 }],
      },
    },
    {
      data: {
        a: [
          { of: 'x', n: 1, price: 100, sum: 100, note: 'late' },
          { of: 'y', n: 2, price: 100, sum: 200 },
          { of: 'z', n: 9, price: 100, sum: 900 },
        ],
        b: [{ of: 'x', n: 11, sum: 22 }],
      },
    },
    {
      data: {
        a: [
          { of: 'x', n: 3, price: 100, sum: 300 },
          { of: 'y', n: 2, price: 100, sum: 200 },
        ],
        b: [{ of: 'x', n: 19, sum: 19 }],
      },
    },
    {
      data: {
        a: [
          { of: 'x', n: 3, price: 100, sum: 300, note: 'late' },
          { of: 'y', n: 2, price: 100, sum: 200 },
          { of: 'z', n: 9, price: 100, sum: 900 },
        ],
        b: [{ of: 'x', n: 19, sum: 19 }],
      },
    },
  ],
  [
    'keeps one table with prepared rows that two people have begun, and apart what they have entered in a list of their own',
    {},
    {
      data: {
        a: [
          { of: 'x', unit: 'm', sum: 1, n: 1 },
          { of: 'y', unit: 'm', sum: 0 },
          { of: 'z', unit: 'm', sum: 0 },
        ],
        b: [{ at: 'wall', is: 'wet' }, { at: 'roof' }],
      },
    },
    {
      data: {
        a: [
          { of: 'x', unit: 'm', sum: 0 },
          { of: 'y', unit: 'm', sum: 2, m: 2 },
          { of: 'z', unit: 'm', sum: 0 },
          { of: 'v', unit: 'm', sum: 0 },
        ],
        b: [
          { at: 'wall', photos: [file('x')] },
          { at: 'roof', is: 'wet' },
        ],
      },
    },
    {
      data: {
        a: [
          { of: 'x', unit: 'm', sum: 1, n: 1 },
          { of: 'y', unit: 'm', sum: 2, m: 2 },
          { of: 'z', unit: 'm', sum: 0 },
          { of: 'v', unit: 'm', sum: 0 },
        ],
        b: [{ at: 'wall', photos: [file('x')] }, { at: 'roof', is: 'wet' }, { at: 'wall', is: 'wet' }, { at: 'roof' }],
      },
    },
  ],
  [
    'keeps both rows that two people have put in the place of the only one, whose default is left',
    { data: { a: [{ what: 'crack', where: 'wall', unit: 'm' }] } },
    { data: { a: [{ what: 'stain', where: 'ceiling', unit: 'm' }] } },
    { data: { a: [{ what: 'leak', where: 'roof', unit: 'm' }] } },
    {
      data: {
        a: [
          { what: 'leak', where: 'roof', unit: 'm' },
          { what: 'stain', where: 'ceiling', unit: 'm' },
        ],
      },
    },
  ],
  [
    'keeps two rows where two people have answered the same open question differently',
    { data: { a: [{ is: 'open' }], b: [{ of: 'x', at: 'wall', is: 'open' }] } },
    { data: { a: [{ is: 'open', of: 'Rust', at: 'wall' }], b: [{ of: 'x', at: 'wall', is: 'open', n: 1 }] } },
    { data: { a: [{ is: 'open', of: 'Crack', photos: [file('a')] }], b: [{ of: 'x', at: 'wall', is: 'open', n: 2 }] } },
    {
      data: {
        a: [
          { is: 'open', of: 'Crack', photos: [file('a')] },
          { is: 'open', of: 'Rust', at: 'wall' },
        ],
        b: [
          { of: 'x', at: 'wall', is: 'open', n: 2 },
          { of: 'x', at: 'wall', is: 'open', n: 1 },
        ],
      },
    },
  ],
  [
    'keeps both amounts that two people enter in a row, although those of the user look like numbers of the rows',
    { data: { a: [{ of: 'x' }, { of: 'y' }] } },
    { data: { a: ['x', 'y'].map((of) => ({ of, n: 5 })) } },
    { data: { a: ['x', 'y'].map((of, index) => ({ of, n: index + 1 })) } },
    { data: { a: [1, 2, 5, 5].map((n, index) => ({ of: 'xy'[index % 2], n })) } },
  ],
  [
    'keeps the same answer that two people give in two rows that look alike',
    { data: { a: [{ is: 'open' }, { is: 'open' }] } },
    { data: { a: [{ is: 'open' }, { is: 'bad' }] } },
    { data: { a: [{ is: 'bad' }, { is: 'open' }] } },
    { data: { a: [{ is: 'bad' }, { is: 'bad' }] } },
  ],
  [
    'keeps what others have added to a list of choices, and to a table in which a row has no number yet',
    { data: { a: [['x'], ['y']], b: [{ id: '1' }] } },
    { data: { a: [['x', 'z'], ['y'], ['w']], b: [{ id: '1' }, { id: '2' }] } },
    { data: { a: [['x'], ['v']], b: [{ id: '1' }, { n: 1 }] } },
    { data: { a: [['x', 'z'], ['v'], ['w']], b: [{ id: '1' }, { n: 1 }, { id: '2' }] } },
  ],
  [
    'keeps no row of a form as it was while the user corrected it',
    { data: { a: ['Rust', 'Crack'] } },
    { data: { a: ['Rust', 'Carck'] } },
    { data: { a: ['Rust', 'Cracks'] } },
    { data: { a: ['Rust', 'Cracks'] } },
  ],
  [
    'keeps what others have entered while the user had an empty row, or both had the same one',
    { data: { a: [], b: [], c: [null], d: [null] } },
    { data: { a: ['Rust'], b: [5], c: ['Rust'], d: [5] } },
    { data: { a: [null], b: [null], c: ['Crack'], d: [7] } },
    { data: { a: [null, 'Rust'], b: [null, 5], c: ['Crack', 'Rust'], d: [7, 5] } },
  ],
  [
    'keeps a tick or a row that begins like one of the user, and ticks once what both have ticked',
    { data: { a: ['x'], b: ['x', 'y'] } },
    { data: { a: ['x', '1'], b: ['x', 'z'] } },
    { data: { a: ['x', '10'], b: ['x', 'y', 'z'] } },
    { data: { a: ['x', '10', '1'], b: ['x', 'z'] } },
  ],
  [
    'keeps a changed number in a list in which numbers repeat',
    { data: { a: [5, 7] } },
    { data: { a: [5, 7, 7] } },
    { data: { a: [5, 5] } },
    { data: { a: [5, 5, 7] } },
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

test('after a lost answer, a row that was saved while the user typed it does not stay beside the finished one', () => {
  const former: Values = { data: { a: ['Rust'], b: [], c: [{ of: 'x' }] } };
  const received = { data: { a: ['Rust', 'Cra'], b: [{ what: 'Cra', at: ['x'] }], c: [{ of: 'x', is: 'good' }] } };
  const local = {
    data: { a: ['Rust', 'Crack'], b: [{ what: 'Crack', at: ['x', 'y'], n: 1 }], c: [{ of: 'x', is: 'bad' }] },
  };
  expect(mergeEdits(former, received, local, { mayHoldOwn: true })).toEqual(local);
});

test('further edits do not reach the received version', () => {
  const received = { at: { city: 'A' }, rows: [{ x: 1 }] };
  const merged = mergeEdits(received, received, received);
  merged.at.city = 'B';
  merged.rows[0]!.x = 2;
  expect(received).toEqual({ at: { city: 'A' }, rows: [{ x: 1 }] });
});
