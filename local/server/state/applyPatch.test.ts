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
  ['appends by index', [{ op: 'add', path: '/a/b~1c/2', value: 9 }], { a: { 'b/c': [1, 2, 9] }, d: 'x' }],
  ['sets a field that is missing', [{ op: 'add', path: '/e', value: null }], { ...item, e: null }],
  ['removes', [{ op: 'remove', path: '/a' }], { d: 'x' }],
])('%s', (_, patch, expected) => {
  expect(applyPatch(item, patch)).toEqual(expected);
});

test.each<[string, PatchOperation]>([
  ['an unknown place', { op: 'add', path: '/no/where', value: 1 }],
  ['the prototype', { op: 'add', path: '/__proto__/x', value: 1 }],
  ['replacing a field that is not there', { op: 'replace', path: '/e', value: 1 }],
  ['removing a field that is not there', { op: 'remove', path: '/e' }],
  ['a failed test', { op: 'test', path: '/d', value: 'y' }],
  ['an index past the end', { op: 'add', path: '/a/b~1c/3', value: 1 }],
  ['a negative index', { op: 'remove', path: '/a/b~1c/-1' }],
  ['a word for an index', { op: 'add', path: '/a/b~1c/x', value: 1 }],
  ['an index with a leading zero', { op: 'remove', path: '/a/b~1c/01' }],
  ['the length of a list', { op: 'replace', path: '/a/b~1c/length', value: 1e9 }],
  ['replacing an element that is not there', { op: 'replace', path: '/a/b~1c/2', value: 1 }],
  ['removing an element that is not there', { op: 'remove', path: '/a/b~1c/-' }],
  ['a move from a missing field', { op: 'move', from: '/no', path: '/e' }],
  ['a copy of an inherited field', { op: 'copy', from: '/constructor', path: '/e' }],
  ['a copy without a source', { op: 'copy', path: '/e' }],
  ['a move into itself', { op: 'move', from: '/a', path: '/a/e' }],
  ['an operation without its value', { op: 'add', path: '/e' }],
  ['a path without its slash', { op: 'add', path: 'e', value: 1 }],
  ['removing the whole record', { op: 'remove', path: '' }],
])('refuses %s and changes nothing', (_, operation) => {
  const before = structuredClone(item);
  expect(() => applyPatch(item, [{ op: 'remove', path: '/d' }, operation])).toThrow('Patch does not apply');
  expect(item).toEqual(before);
});

test.each<[string, (index: number) => PatchOperation]>([
  ['deep', (index) => ({ op: 'add', path: '/a'.repeat(index + 1), value: {} })],
  ['large', (index) => ({ op: 'copy', from: '/a', path: `/a/${index}` })],
])('refuses a short patch that makes the record too %s to be saved', (size, operation) => {
  const patch = Array.from({ length: size === 'deep' ? 200 : 18 }, (_, index) => operation(index));
  expect(() => applyPatch(item, patch)).toThrow(`too ${size}`);
});
