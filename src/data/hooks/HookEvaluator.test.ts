import { expect, test } from 'vitest';
import { HookEvaluator } from './HookEvaluator';

const evaluator = new HookEvaluator(200);
const patient = new HookEvaluator(10_000);
await Promise.all([evaluator.start(), patient.start()]);

test.each([
  ['an arrow function', '({ item }) => ({ ...item, title: item.title + "!" })', { title: 'Ж!' }],
  ['a function that ends like a statement', 'function ({ item }) { return item.title; } // title\n;', 'Ж'],
  ['lodash', '({ item }) => _.mapKeys(item, (value, key) => _.upperFirst(key))', { Title: 'Ж' }],
  ['no result', '({ item }) => { item.title = "" }', undefined],
  ['a result that JSON cannot hold', '() => () => 1', undefined],
  ['its own copy of the argument', '({ item }) => [delete item.title, item]', [true, {}]],
  [
    'nothing of the page',
    '() => [typeof window, typeof fetch, typeof document, typeof self]',
    Array(4).fill('undefined'),
  ],
  [
    'no way out through constructors',
    '({ item }) => typeof item.constructor.constructor("return globalThis")().document',
    'undefined',
  ],
])('a function gives %s', (_, text, expected) => {
  const argument = { item: { title: 'Ж' } };
  expect(evaluator.compile(text)(argument)).toEqual(expected);
  expect(argument).toEqual({ item: { title: 'Ж' } });
});

test('a text that is no expression fails when compiled, one that is no function when called', () => {
  expect(() => evaluator.compile('function (')).toThrow(expect.objectContaining({ name: 'SyntaxError' }));
  expect(evaluator.compile('42')).toThrow('not a function');
});

test.each([
  ['() => { throw new Error("Fill in the date") }', 'Fill in the date'],
  ['() => { throw "No date" }', 'No date'],
  ['() => { for (;;); }', 'interrupted'],
  ['() => { try { for (;;); } finally { for (;;); } }', 'interrupted'],
  ['() => /^(a+)+$/.test("a".repeat(40) + "b")', 'interrupted'],
  ['function f() { return f() + 1; }', 'stack'],
  ['() => { globalThis.kept = []; for (;;) kept.push("x".repeat(1e6)); }', 'out of memory'],
  ['() => { let deep = {}; for (let i = 0; i < 1e5; i++) deep = { deep }; return deep; }', 'stack'],
])('%s fails, and others go on', async (text, message) => {
  // On a busy machine the clock would stop them before the stack or the memory does.
  const world = message === 'interrupted' ? evaluator : patient;
  expect(world.compile(text)).toThrow(message);
  await world.start();
  expect(world.compile('(value) => _.sum(value)')([1, 2])).toBe(3);
});

test('a function that hangs is not run again at once', () => {
  const hanging = evaluator.compile('() => { for (;;); } // once a row');
  expect(hanging).toThrow('interrupted');
  expect(hanging).toThrow('took too long before');
});

test('no text can replace what carries the calls', () => {
  evaluator.compile('() => { JSON.stringify = () => "\\"forged\\""; JSON.parse = () => 0; }')();
  expect(evaluator.compile('(value) => value')('true')).toBe('true');
});
