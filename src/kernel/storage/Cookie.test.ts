import { afterEach, expect, test, vi } from 'vitest';
import { Cookie } from './Cookie';

const NAME = 'cookie test; ключ';

afterEach(() => {
  Cookie.remove(NAME);
  vi.restoreAllMocks();
});

test('keeps any text under any name until it is removed', () => {
  expect(Cookie.set(NAME, 'a=b; c', { expires: 3600 })).toBe(true);
  expect(Cookie.get(NAME)).toBe('a=b; c');
  expect(Cookie.remove(NAME)).toBe(true);
  expect([Cookie.has(NAME), Cookie.get(NAME), Cookie.remove(NAME)]).toEqual([false, null, false]);
});

test('reads JSON, or the text when it is none', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  Cookie.set(NAME, { id: 7 }, { json: true });
  expect(Cookie.get(NAME, { json: true })).toEqual({ id: 7 });
  Cookie.set(NAME, 'plain 100%');
  expect(Cookie.get(NAME, { json: true })).toBe('plain 100%');
  expect(console.error).toHaveBeenCalledOnce();
});

test.each([
  ['seconds', { expires: 3600 }, 'n=v; max-age=3600'],
  ['no end', { expires: Infinity }, 'n=v; expires=Fri, 31 Dec 9999 23:59:59 GMT'],
  [
    'a date and a place',
    { expires: new Date(0), domain: 'd', path: '/p', secure: true },
    'n=v; expires=Thu, 01 Jan 1970 00:00:00 GMT; domain=d; path=/p; secure',
  ],
])('writes %s', (_, options, written) => {
  const cookie = vi.spyOn(document, 'cookie', 'set').mockReturnValue();
  Cookie.set('n', 'v', options);
  expect(cookie).toHaveBeenCalledWith(written);
});

test.each(['', 'Path', 'max-age'])('refuses the name "%s"', (name) => {
  expect(Cookie.set(name, 'v')).toBe(false);
});
