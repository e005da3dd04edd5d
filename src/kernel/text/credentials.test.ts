import { expect, test } from 'vitest';
import { PasswordCheck } from './PasswordCheck';
import { Validate } from './Validate';

test.each([
  ['user@example.com', true],
  [' user+site@example.com', true],
  ['иван.ёлкин@пример.рф', true],
  ['a@b@example.com', true],
  ['a@b.c.d.e.f.g', true],
  ['user@example.com ', false],
  ['user@localhost', false],
  ['a@b.c.d.e.f.g.h', false],
  ['', false],
])('"%s" as an e-mail address: %s', (text, isEmail) => {
  expect(Validate.testEmail(text)).toBe(isEmail);
});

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
