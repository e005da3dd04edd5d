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
