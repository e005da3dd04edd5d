import { expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { keepPressedInPlace } from './keepPressedInPlace';

test('a button is pressed although the word that is still being composed stands far above it', async () => {
  keepPressedInPlace();
  document.body.innerHTML =
    '<form style="height: 200px; overflow: auto"><input><p style="height: 900px"></p><button type="button">Save</button></form>';
  const [form, field, button] = ['form', 'input', 'button'].map((name) => document.querySelector<HTMLElement>(name)!);
  const onClick = vi.fn();
  button!.addEventListener('click', onClick);
  await userEvent.click(field!);
  await cdp().send('Input.imeSetComposition', { text: 'word', selectionStart: 4, selectionEnd: 4 });
  form!.scrollTop = 900;
  await userEvent.click(button!);
  expect(field).toHaveProperty('value', 'word');
  expect(onClick).toHaveBeenCalledOnce();
});
