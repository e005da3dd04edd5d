/*
 * Checks the helpers that an engine offers as `utils`: colours as CSS text, emptiness, visiting,
 * copying, cloning and ids.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { startTestEngine } from '../testEngine.testing';

// A fourth number of 51 is read as a byte, 51 / 255 = 0.2, yet 1 comes out as full opacity.
test.each([
  [[255, 0, 0], 'rgb(255,0,0)'],
  [[0, 0, 0, 51], 'rgba(0,0,0,0.2)'],
  [[0, 0, 0, 1], 'rgba(0,0,0,1)'],
  [0, '#000'],
  [4095, '#000fff'],
  ['red', 'red'],
])('the color %j is %s', (value, text) => expect(startTestEngine().utils.colorToStr(value)).toBe(text));

test('flags and numbers are never empty', () => {
  const { utils } = startTestEngine();
  const empty = [undefined, null, '', [], {}];
  expect([...empty, false, 0, ' ', [0], { a: 0 }].filter((value) => utils.isEmpty(value))).toEqual(empty);
});

test('a visit ends at false, a copy at a taken key, and a clone at what has no JSON form', () => {
  const { utils } = startTestEngine();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => error.mockRestore());
  const visited: string[] = [];
  // `push` returns the new length, so 'b' gives 1 < 2 and goes on, while 'c' gives 2 < 2 and ends
  // the visit. Starting at index 1 skips 'a'.
  utils.map(['a', 'b', 'c', 'd'], (item) => visited.push(item) < 2, 1);
  expect(visited).toEqual(['b', 'c']);

  const target = { taken: 0 };
  // Keys are copied in order and nothing is undone: `before` is already set when `taken` stops the
  // copy, and `after` is not reached.
  utils.extend(target, { before: 1, taken: 1, after: 1 });
  expect([target, error.mock.calls.length]).toEqual([{ taken: 0, before: 1 }, 1]);

  const circle: Record<string, unknown> = {};
  circle.self = circle;
  expect(utils.clone(circle)).toBeUndefined();
  expect(() => utils.clone(circle, true)).toThrow(TypeError);
});

test('ids are told apart, and name the second and the device of their making', () => {
  const { utils } = startTestEngine();
  const ids = Array.from({ length: 100 }, utils.guid);
  expect(new Set(ids).size).toBe(ids.length);
  expect(ids.filter((id) => !/^[\da-f]{24}$/.test(id))).toEqual([]);
  // The first eight hex digits are the seconds since 1970.
  expect(Math.abs(parseInt(ids[0]!.slice(0, 8), 16) - Date.now() / 1000)).toBeLessThan(5);
  expect(new Set(ids.map((id) => id.slice(8, 10))).size).toBe(1);
});
