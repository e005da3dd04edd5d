import { expect, test } from 'vitest';
import { createPatch } from './createPatch';

test.each<[string, object, object, object[]]>([
  ['equal records need nothing', { a: [1, { b: 2 }], c: null }, { c: null, a: [1, { b: 2 }] }, []],
  [
    'fields are added, replaced and removed',
    { a: 1, b: 1, c: 1, d: null },
    { b: 2, c: undefined, d: 0, e: { f: 1 } },
    [
      { op: 'remove', path: '/a' },
      { op: 'replace', path: '/b', value: 2 },
      { op: 'remove', path: '/c' },
      { op: 'replace', path: '/d', value: 0 },
      { op: 'add', path: '/e', value: { f: 1 } },
    ],
  ],
  [
    'a record is never sent whole, so that other answers of a form stay',
    { data: { floor: { walls: 'ok', roof: 'ok' }, constructor_: 1 } },
    { data: { floor: { walls: 'crack', roof: 'ok' }, constructor: 'Anna', constructor_: 1 } },
    [
      { op: 'replace', path: '/data/floor/walls', value: 'crack' },
      { op: 'add', path: '/data/constructor', value: 'Anna' },
    ],
  ],
  [
    'a changed list goes whole',
    { ids: ['a', 'b', 'c'], rows: [{ n: 1 }] },
    { ids: ['b', 'c'], rows: [{ n: 2 }] },
    [
      { op: 'replace', path: '/ids', value: ['b', 'c'] },
      { op: 'replace', path: '/rows', value: [{ n: 2 }] },
    ],
  ],
  ['names are escaped', { 'a/b~c': 1 }, { 'a/b~c': 2 }, [{ op: 'replace', path: '/a~1b~0c', value: 2 }]],
])('%s', (_, before, after, patch) => {
  expect(createPatch(before, after)).toEqual(patch);
});
