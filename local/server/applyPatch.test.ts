import { expect, test } from 'vitest';
import { applyPatch, type PatchOperation } from './applyPatch.ts';

const item = { a: { 'b/c': [1, 2] }, d: 'x' };

test.each<[string, PatchOperation[], unknown]>([
  [
    'replaces in depth, with an escaped key',
    [{ op: 'replace', path: '/a/b~1c', value: [3] }],
    { a: { 'b/c': [3] }, d: 'x' },
  ],
  ['inserts into a list', [{ op: 'add', path: '/a/b~1c/1', value: 9 }], { a: { 'b/c': [1, 9, 2] }, d: 'x' }],
  ['moves', [{ op: 'move', from: '/d', path: '/a/b~1c/-' }], { a: { 'b/c': [1, 2, 'x'] } }],
  ['removes', [{ op: 'remove', path: '/a' }], { d: 'x' }],
])('%s', (_, patch, expected) => {
  expect(applyPatch(item, patch)).toEqual(expected);
});

test.each<[string, PatchOperation]>([
  ['an unknown place', { op: 'add', path: '/no/where', value: 1 }],
  ['the prototype', { op: 'add', path: '/__proto__/x', value: 1 }],
  ['a failed test', { op: 'test', path: '/d', value: 'y' }],
])('refuses %s and changes nothing', (_, operation) => {
  const before = structuredClone(item);
  expect(() => applyPatch(item, [{ op: 'remove', path: '/d' }, operation])).toThrow('Patch does not apply');
  expect(item).toEqual(before);
});
