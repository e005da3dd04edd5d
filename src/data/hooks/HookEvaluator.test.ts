import { expect, test } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { HookEvaluator } from './HookEvaluator';

const evaluator = new HookEvaluator(200);
const patient = new HookEvaluator(10_000);
await Promise.all([evaluator.start(), patient.start()]);

test.each([
  ['an arrow function', '({ item }) => ({ ...item, title: item.title + "!" })', { title: 'Ж!' }],
  ['a function that ends like a statement', 'function ({ item }) { return item.title; } // title\n;', 'Ж'],
  ['lodash', '({ item }) => _.mapKeys(item, (value, key) => _.upperFirst(key))', { Title: 'Ж' }],
  [
    'dates in the words and the order of a language',
    '() => [{}, { day: "numeric", month: "long" }].map((how) => new Date(2026, 2, 12).toLocaleDateString("ru-RU", how))',
    ['12.03.2026', '12 марта'],
  ],
  [
    'numbers as a language writes them',
    '() => [(12500.5).toLocaleString("ru-RU"), (0.25).toLocaleString("en", { style: "percent" })]',
    ['12\u00A0500,5', '25%'],
  ],
  [
    'the same by Intl, with and without new',
    '() => [new Intl.NumberFormat("ru-RU").format(12500.5), Intl.DateTimeFormat("ru", { month: "long" }).format(new Date(2026, 2, 12))]',
    ['12\u00A0500,5', 'март'],
  ],
  ['its result, with a forgotten log', '({ item }) => { console.log(item); return item.title; }', 'Ж'],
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
])('%s fails, and others go on', (text, message) => {
  // On a busy machine the clock would stop them before the stack or the memory does.
  const world = message === 'interrupted' ? evaluator : patient;
  expect(world.compile(text)).toThrow(message);
  expect(world.compile('(value) => _.sum(value)')([1, 2])).toBe(3);
});

test("an overflow of the browser's own stack takes nothing from the stack of later calls", () => {
  const depth = patient.compile('() => { let n = 0; try { (function f() { n++; f(); })(); } catch {} return n; }');
  const before = depth();
  expect(patient.compile('() => eval("(".repeat(1e5))')).toThrow(/stack/);
  expect(depth()).toBe(before);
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

const ATTACKS = [
  ['an undeclared variable', 'leak = 1', 'typeof leak'],
  ['a permanent global', 'Object.defineProperty(globalThis, "leak", { value: 1 })', 'typeof leak'],
  ['a frozen global object', 'Object.freeze(globalThis)', 'Object.isFrozen(globalThis)'],
  ['toJSON of all objects', 'Object.prototype.toJSON = () => "forged"', '({ a: 1 })'],
  ['a hidden prototype', 'Object.getPrototypeOf([].values()).next = () => ({ done: true })', '[...[1]]'],
  ['a removed lodash', '_ = null', '_.sum([1, 2])'],
  ['a mixin of lodash', '_.mixin({ sum: () => 0 })', '_.sum([1, 2])'],
  ['the settings of lodash', '_.templateSettings.interpolate = /@(a)/g', '_.template("@a")({ a: 1 })'],
  ["lodash's counter", '_.uniqueId()', '_.uniqueId()'],
  ["lodash's cache of paths", 'Map.prototype.get = () => ["c"]; _.get({}, "a.b")', '_.get({ a: { b: 1 } }, "a.b")'],
  ['a removed Math.random', 'delete Math.random; _ = null', 'typeof Math.random()'],
  ['a pending job', 'Promise.resolve().then(() => (globalThis.leak = 1))', 'typeof leak'],
];

test.each(ATTACKS)('%s does not reach a later call', (_, attack, probe) => {
  const before = evaluator.compile(`() => ${probe}`);
  const expected = before();
  evaluator.compile(`() => { ${attack} }`)();
  evaluator.compile(`(() => { ${attack}; return () => {}; })()`)();
  expect(() => evaluator.compile(`() => { ${attack}; throw 1; }`)()).toThrow();
  expect([before(), evaluator.compile(`() => ${probe} // compiled after ${attack}`)()]).toEqual([expected, expected]);
});

test.each([
  ['an undeclared variable', '() => { count = (globalThis.count ?? 0) + 1; return count; }'],
  ['its own property', 'function hook() { return (hook.count = (hook.count ?? 0) + 1); }'],
  ['its closure', '(() => { let count = 0; return () => ++count; })()'],
  ['a buffer at the end of the memory', '((bytes) => () => ++bytes[bytes.length - 1])(new Uint8Array(5e6))'],
  [
    'a closure above freed memory',
    '((big) => { const kept = new Uint8Array(1e6); big = null; return () => ++kept[9e5]; })(new Uint8Array(8e6))',
  ],
  ['its own toString', '() => { const count = {}; count.toString = () => "1"; return +count; }'],
  ["an error's name", '() => { const error = new Error(); error.name = "1"; return +error.name; }'],
])('a function counts in %s, within one call only', (_, text) => {
  const count = patient.compile(text);
  expect([count(), count(), patient.compile(text)()]).toEqual([1, 1, 1]);
});

test.each(['Math.random()', '_.random(1e15)'])('%s differs from call to call', (random) => {
  const draw = evaluator.compile(`() => ${random}`);
  expect(draw()).not.toBe(draw());
});

test.each([
  ['a global', 'globalThis.kept = kept'],
  ['pending jobs', 'Promise.resolve(kept).then(() => {})'],
  ['a cycle', 'kept.push(kept)'],
])('memory that is held by %s is free for the very next call', (_, keep) => {
  const fill = `() => { const kept = []; ${keep}; try { for (;;) kept.push(new Uint8Array(1e5)); } catch {} }`;
  patient.compile(fill)();
  expect(patient.compile('() => new Uint8Array(40e6).length')()).toBe(40e6);
});

test('a function still works after many others have pushed it out of the cache', () => {
  const large = (index: number) => `((bytes) => (value) => value + bytes[0])(new Uint8Array(5e6).fill(${index}))`;
  const hooks = Array.from({ length: 5 }, (_, index) => patient.compile(large(index)));
  expect(hooks.map((hook) => hook(1))).toEqual(hooks.map((_, index) => index + 1));
});

test('the hooks of many forms stay compiled side by side', () => {
  const hooks = Array.from({ length: 100 }, (_, index) =>
    patient.compile(`((n) => () => n)(Math.random() + ${index})`),
  );
  expect(hooks.map((hook) => hook())).toEqual(hooks.map((hook) => hook()));
});

test('the engine, whose memory holds what a user has filled in, goes with his session', async () => {
  const hooks = new HookEvaluator();
  await hooks.start();
  Broadcast.trig(CalverinEvents.onLogout);
  expect(() => hooks.compile('() => 1')).toThrow('not been started');
  await hooks.start();
  expect(hooks.compile('() => 1')()).toBe(1);
});
