import { expect, test } from 'vitest';
import { ObjectUtils } from './ObjectUtils';

test.each([
  [
    { a: 1, b: { x: 1, y: 2 }, c: [1, 2] },
    { a: 1, b: { x: 1, y: 3 }, c: [1] },
    { b: { y: 2 }, c: [1, 2] },
  ],
  [{ a: { x: 1 } }, { a: { x: 1, z: 2 } }, { a: {} }],
  [
    { a: { x: 1 }, b: null, c: NaN },
    { a: null, b: 1, c: NaN },
    { a: { x: 1 }, b: null },
  ],
])('finds the changes of %j against %j', (current, base, changes) => {
  expect(ObjectUtils.findChanges(current, base)).toEqual(changes);
});

test('picks truthy values at dotted paths without touching the record', () => {
  const record = { id: 7, a: { b: 0, c: 2, d: { e: 3 } } };
  expect(ObjectUtils.transformObjectByFields(record, ['id', 'a.b', 'a.c', 'a.d.e', 'x.y'])).toEqual({
    id: 7,
    a: { c: 2, d: { e: 3 } },
  });
  expect(record).toEqual({ id: 7, a: { b: 0, c: 2, d: { e: 3 } } });
});

test('only values with equal JSON are equal', () => {
  const loop: { self?: unknown } = {};
  loop.self = loop;
  expect(ObjectUtils.equal({ a: 1, b: [2] }, { a: 1, b: [2] })).toBe(true);
  expect(ObjectUtils.equal({ a: 1, b: 2 }, { b: 2, a: 1 })).toBe(false);
  expect(ObjectUtils.equal(loop, loop)).toBe(false);
});
