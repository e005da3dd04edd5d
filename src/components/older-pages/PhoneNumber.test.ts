import { expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dom } from '~/page-framework/dom/dom';
import { PhoneNumber } from './PhoneNumber';

const STORED = '+7 000 000-01-02';

test.each([
  ['', '+79001234567', '+79001234567'],
  ['', '8-800a1', '88001'],
  ['', '1234567890123456', '123456789012345'],
  [STORED, '{Tab}', STORED],
  [STORED, '{Shift}x', STORED],
  [STORED, '{Backspace}5', '+70000000105'],
  [STORED, '{Home}{ArrowRight}{Delete}8', '+80000000102'],
])('a phone field that contains %j makes of %j', async (stored, keys, value) => {
  const input = document.body.appendChild(document.createElement('input'));
  onTestFinished(() => input.remove());
  input.value = stored;
  PhoneNumber(dom(input));
  input.focus();
  input.setSelectionRange(stored.length, stored.length);
  await userEvent.keyboard(keys);
  expect(input.value).toBe(value);
});

test('a number from an address book can be pasted, with the marks that nobody sees in it', () => {
  const input = document.body.appendChild(document.createElement('input'));
  onTestFinished(() => input.remove());
  PhoneNumber(dom(input));
  input.focus();
  document.execCommand('insertText', false, '\u202a+7 (900) 123\u201145\u201167\u202c');
  expect(input.value).toBe('+79001234567');
});
