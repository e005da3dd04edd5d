/*
 * Sends made-up paste events to real fields and compares the text that results. A tab is kept only
 * in the sample with cells on several lines; in a single row it becomes a space.
 */
import { beforeAll, expect, test } from 'vitest';
import { composePastedText } from './composePastedText';

beforeAll(composePastedText);

test('a name that a Mac or an office program has copied is pasted as it would be typed', () => {
  const field = document.body.appendChild(document.createElement('input'));
  field.value = 'Акт: ';
  field.focus();
  // NFD splits "ё" and "й" into a letter and a mark, which must come back joined. Invisible
  // characters vanish, and special or repeated spaces become one ordinary space.
  const paste = {
    inputType: 'insertFromPaste',
    data: '\u202AЧер\u00ADтёж\u00A0№\u202F14 край\u200Bний,\tоси  1-2\u202C'.normalize('NFD'),
  };
  field.dispatchEvent(new InputEvent('beforeinput', { ...paste, bubbles: true, cancelable: true }));
  expect(field.value).toBe('Акт: Чертёж № 14 крайний, оси 1-2');
});

test.each([
  ['a title', 'Axis 1  crack\twall', 'Axis 1 crack wall'],
  ['a row of a spreadsheet', 'Axis 1\tcrack\r\n', 'Axis 1 crack\n'],
  ['a table', 'Axis\tCrack\n1\t3 mm', 'Axis\tCrack\n1\t3 mm'],
])('%s that is pasted into a field of several lines', (_, data, expected) => {
  const field = document.body.appendChild(document.createElement('textarea'));
  field.focus();
  // `dispatchEvent` returns false only for a cancelled event, hence `cancelable`.
  const event = new InputEvent('beforeinput', { inputType: 'insertFromPaste', data, bubbles: true, cancelable: true });
  // The browser itself pastes what is not changed.
  expect(field.dispatchEvent(event) ? data : field.value).toBe(expected);
});
