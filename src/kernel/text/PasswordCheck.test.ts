import { expect, test } from 'vitest';
import { PasswordCheck } from './PasswordCheck';

test.each([
  ['', []],
  ['Aa34567~', []],
  ['Пароль-1', []],
  ['Aa3!', ['password.error.wrong-length']],
  [`Aa3!${'x'.repeat(29)}`, ['password.error.wrong-length']],
  ['Aa345678', ['password.error.not-matching-categories']],
  ['aa34567~', ['password.error.not-matching-categories']],
])('the new password "%s" is refused with %j', (password, expected) => {
  const told: string[] = [];
  const isStrong = PasswordCheck.check(password, (_, key) => void told.push(key));
  expect([isStrong, told]).toEqual([!expected.length, expected]);
});
