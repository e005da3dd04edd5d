import { expect, test } from 'vitest';
import { composePastedText } from './composePastedText';

test('a name that a Mac or an office program has copied is pasted as it would be typed', () => {
  composePastedText();
  const field = document.body.appendChild(document.createElement('input'));
  field.value = 'Акт: ';
  field.focus();
  const paste = {
    inputType: 'insertFromPaste',
    data: '\u202AЧер\u00ADтёж\u00A0№\u202F14 край\u200Bний,\tоси  1-2\u202C'.normalize('NFD'),
  };
  field.dispatchEvent(new InputEvent('beforeinput', { ...paste, bubbles: true, cancelable: true }));
  expect(field.value).toBe('Акт: Чертёж № 14 крайний, оси 1-2');
});
