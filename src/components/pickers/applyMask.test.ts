import { expect, test } from 'vitest';
import { applyMask } from './applyMask';

// "|" is the caret.
test.each([
  ['a digit opens the next group', '120|', '12.0|'],
  ['a dot completes a short group', '1.|', '01.|'],
  ['a dot at the end can be deleted', '12|', '12|'],
  ['pasted digits', '12032024|', '12.03.2024|'],
  ['a pasted date of another style', ' 12/03/2024|', '12.03.2024|'],
  ['a pasted date without zeros', '1.2.2027|', '01.02.2027|'],
  ['letters', 'ab|', '|'],
  ['a ninth digit', '12.03.20245|', '12.03.2024|'],
  ['deleting in one group leaves the others', '1|.03.2024', '1|.03.2024'],
  ['a deleted dot comes back', '12|03.2024', '12|.03.2024'],
  ['a digit overwrites in a full field', '15|2.03.2024', '15|.03.2024'],
  ['and does so across a dot', '121|.03.2024', '12.1|3.2024'],
])('%s', (_, typed, shown) => {
  const { text, caret } = applyMask(typed.replace('|', ''), typed.indexOf('|'), '__.__.____');
  expect(`${text.slice(0, caret)}|${text.slice(caret)}`).toBe(shown);
});

test('a time after a year of two digits leaves it in this century', () => {
  expect(applyMask('05.12.26 ', 9, '__.__.____ __:__').text).toBe('05.12.2026 ');
});
