import { expect, test, vi } from 'vitest';
import { TextUtils } from './TextUtils';

test.each([
  ['Act-009', 'Act-10'],
  ['1', '2'],
  ['A-7/2 (b)', 'A-7/3 (b)'],
  ['9007199254740993', '9007199254740994'],
  ['no number', 'no number'],
])('the number after %s is %s', (text, next) => {
  expect(TextUtils.getAndIncrementLastNumber(text)).toBe(next);
});

test('what is no text has no next number', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  expect(TextUtils.getAndIncrementLastNumber(undefined as unknown as string)).toBe('');
  expect(error).toHaveBeenCalledOnce();
  error.mockRestore();
});

test('replaces plain texts, also those that mean something in a pattern', () => {
  expect(TextUtils.replaceAll('a.b.c', '.', '$&')).toBe('a$&b$&c');
  expect(TextUtils.replaceAll('abc', '', '-')).toBe('a-b-c');
  expect(TextUtils.replaceAll(undefined, 'a')).toBe('');
});

test('tidies white space', () => {
  expect(TextUtils.removeUnnecessarySpaces([' a \n b ', 5])).toBe('a b, 5');
});
