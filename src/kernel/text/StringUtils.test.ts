import { expect, test } from 'vitest';
import { StringUtils } from './StringUtils';

test.each([
  ['Jean-Luc Picard', 'JP'],
  ["O'Brien Smith", 'OS'],
  ['ёлкин (иван) 2-й', 'ёи2'],
  [' - ', ''],
  [undefined, ''],
])('the initials of "%s" are "%s"', (text, initials) => {
  expect(StringUtils.getFirstLetters(text)).toBe(initials);
});

test.each([
  ['abc', '#627801'],
  ['', '#000000'],
])('the colour of "%s" is %s', (text, color) => {
  expect(StringUtils.toColor(text)).toBe(color);
});
