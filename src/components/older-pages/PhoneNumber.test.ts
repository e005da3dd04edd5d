import { expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dom } from '~/page-framework/dom/dom';
import { PhoneNumber } from './PhoneNumber';

test.each([
  ['+79001234567', '+79001234567'],
  ['8-800 a', '8800 '],
  ['1234567890123456', '123456789012345'],
])('a phone field makes of %j', async (keys, value) => {
  const input = document.body.appendChild(document.createElement('input'));
  onTestFinished(() => input.remove());
  PhoneNumber(dom(input));
  await userEvent.type(input, keys);
  expect(input.value).toBe(value);
});
