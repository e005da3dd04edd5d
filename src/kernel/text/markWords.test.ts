import { expect, test } from 'vitest';
import { markWords } from './markWords';

test.each([
  [
    'the first place of each word, in any order and case',
    'Секция А, секция Б',
    ['б', 'секц'],
    '<b>Секц</b>ия А, секция <b>Б</b>',
  ],
  ['two words never share a place', 'aa ab', ['a', 'a', 'aa'], '<b>a</b><b>a</b> ab'],
  ['marks and references are not searched', 'A & <C>', ['a', 'b', 'amp', 'lt'], '<b>A</b> &amp; &lt;C&gt;'],
  ['a word is no pattern', 'x1 (1.2)', ['.', '(1'], 'x1 <b>(1</b><b>.</b>2)'],
  ['what is marked is escaped', 'R&D', ['r&'], '<b>R&amp;</b>D'],
])('%s', (_, text, words, marked) => {
  expect(markWords(text, words)).toBe(marked);
});
