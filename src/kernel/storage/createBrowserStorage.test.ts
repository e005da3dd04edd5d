import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createBrowserStorage } from './createBrowserStorage';

const PREFIX = 'storage-test-';
const store = createBrowserStorage('storage-test', sessionStorage);

beforeEach(() => {
  store.setPrefix(PREFIX);
  vi.spyOn(console, 'error').mockReturnValue();
});

afterEach(() => {
  vi.restoreAllMocks();
  for (const key of Object.keys(sessionStorage)) if (key.startsWith(PREFIX)) sessionStorage.removeItem(key);
});

test('keeps a value with the time of its writing', () => {
  const user = { id: 'u1', names: ['Анна'] };
  expect(store('user', user)).toBe(user);
  expect(store('user')).toEqual(user);
  expect(JSON.parse(sessionStorage.getItem(`${PREFIX}user`)!)).toEqual({ val: user, time: expect.any(Number) });
  expect(store.remove('user')).toBe(true);
  expect(store('user')).toBeNull();
});

test.each(['{"val": 1', 'null', ''])('a damaged item (%j) reads as null and is reported', (text) => {
  sessionStorage.setItem(`${PREFIX}a`, text);
  expect(store('a')).toBeNull();
  expect(console.error).toHaveBeenCalledOnce();
});

test('a full storage refuses a value, says so and keeps the former one', () => {
  store('a', 'old');
  expect(store('a', 'x'.repeat(11_000_000))).toBeNull();
  expect(console.error).toHaveBeenCalledWith(expect.any(String), 'quota limit exceed', expect.any(DOMException));
  expect(store('a')).toBe('old');
});

test('a walk may remove what it visits', () => {
  for (const key of ['a', 'b', 'c']) store(key, key);
  store.map((key) => {
    if (['a', 'b', 'c'].includes(key)) store.remove(key);
  });
  expect(['a', 'b', 'c'].map((key) => store(key))).toEqual([null, null, null]);
});

test('passes on what other windows change under the prefix', () => {
  const listener = vi.fn();
  const change = (key: string | null, newValue: string | null, storageArea = sessionStorage) =>
    window.dispatchEvent(new StorageEvent('storage', { key, newValue, storageArea }));
  store.on(listener);
  change(`${PREFIX}lang`, '{"val":"ru","time":1}');
  change(`${PREFIX}lang`, null);
  change(`${PREFIX}lang`, 'damaged');
  change('lang', '{"val":"en"}');
  change(null, null);
  change(`${PREFIX}lang`, '{"val":"en"}', localStorage);
  store.off(listener);
  change(`${PREFIX}lang`, '{"val":"en"}');
  expect(listener.mock.calls.map(([{ key, newValue }]) => [key, newValue])).toEqual([
    ['lang', 'ru'],
    ['lang', null],
    ['lang', null],
  ]);
});

test('only a text changes the prefix', () => {
  store.setPrefix(5);
  expect(store.getPrefix()).toBe(PREFIX);
  store.setPrefix('');
  expect(store.getPrefix()).toBe('kv-');
});
