import { expect, test } from 'vitest';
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
  ['text', 'get-phone', '8 (900) 123-45-67', '123'],
  ['text', 'validate-name', 'Анна-Мария Ёлкина', 'R2-D2'],
  ['password', 'validate-pwd', '123456', '12345 '],
  ['email', '', 'a@b.com', 'a@b'],
  ['text', '', 'x', ' '],
])('a form marks a wrong field of the type %s and the class "%s"', (type, name, right, wrong) => {
  const form = document.createElement('form');
  form.innerHTML = `<div><input type="${type}" class="check-validate ${name}"></div><input class="check-validate" hidden>`;
  document.body.append(form);
  const field = form.querySelector('input')!;
  const isMarked = () => field.parentElement!.className === 'validation-error';
  Validate.bindContent(form);
  field.value = wrong;
  expect([Validate.isValid(form), isMarked()]).toEqual([false, true]);
  field.value = right;
  field.dispatchEvent(new KeyboardEvent('keyup', { bubbles: true }));
  expect([Validate.isValid(form), isMarked()]).toEqual([true, false]);
  form.remove();
});
