import { expect, test } from 'vitest';
import { ColoredText } from './ColoredText';
import { escapeHtml } from './escapeHtml';

test.each([
  ['Concrete works', ['crete'], '<b>Concrete</b> works'],
  ['Бетон-В25, ёмкость', ['в25', 'ЁМ'], '<b>Бетон-В25</b>, <b>ёмкость</b>'],
  ['a (b [c', ['(', '['], 'a (b [c'],
  ['bolt & amp', ['amp', 'b'], '<b>bolt</b> &amp; <b>amp</b>'],
  ['bolt <b>', ['bolt', 'b', ''], '<b>bolt</b> &lt;<b>b</b>&gt;'],
])('marks in "%s" the words %j', (text, words, marked) => {
  expect(words.reduce(ColoredText, escapeHtml(text))).toBe(marked);
});
