import { expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { tellOfCutText } from './tellOfCutText';

test('a pasted text that does not fit into its field is told, and what it replaces makes room', () => {
  const tell = vi.fn();
  onTestFinished(notify.fill(tell));
  tellOfCutText();
  const field = document.body.appendChild(document.createElement('textarea'));
  Object.assign(field, { maxLength: 10, value: '12345678' });
  const paste = (data: string, inputType = 'insertFromPaste') => {
    field.dispatchEvent(new InputEvent('beforeinput', { inputType, data, bubbles: true }));
    return tell.mock.calls.length;
  };
  field.setSelectionRange(8, 8);
  expect([paste('ab\r\n'), paste('abc', 'insertText'), paste('a\r\nb')]).toEqual([0, 0, 1]);
  field.setSelectionRange(0, 5);
  expect([paste('abcdefg'), paste('abcdefgh')]).toEqual([1, 2]);
});
