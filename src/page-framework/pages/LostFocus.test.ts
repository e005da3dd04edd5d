import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dom } from '../dom/dom';
import { LostFocus } from './LostFocus';
import { Navigation } from './Navigation';

const PAGE = '<h1>Tasks</h1><ul><li><button>a</button></li><li><button>b</button></li></ul>';
const DIALOG = '<div role="dialog" tabindex="-1"><input name="text"><button>send</button></div>';

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;
const button = (name: string) => [...document.querySelectorAll('button')].find((each) => each.textContent === name)!;
const wait = () => new Promise((resolve) => setTimeout(resolve, 100));

beforeAll(() => LostFocus.install());
beforeEach(async () => {
  document.body.innerHTML = `<main>${PAGE}</main>`;
  vi.spyOn(Navigation, 'getCurrentPage').mockReturnValue({ content: dom(find('main')) } as never);
  await userEvent.keyboard('{Tab}');
});

test('when a row goes, the heading of its page has the focus', async () => {
  button('b').focus();
  find('ul').innerHTML = '';
  await expect.poll(() => document.activeElement).toBe(find('h1'));
});

test('when a button of a dialog disables itself, the field before it has the focus, and the dialog when that goes, too', async () => {
  document.body.insertAdjacentHTML('beforeend', DIALOG);
  find('input').focus();
  button('send').focus();
  button('send').disabled = true;
  await expect.poll(() => document.activeElement).toBe(find('input'));
  find('input').remove();
  await expect.poll(() => document.activeElement).toBe(find('[role=dialog]'));
});

test('a held key does not press what has got the focus from the row that it has removed', async () => {
  const rows = find('ul');
  rows.addEventListener('click', ({ target }) => {
    (target as Element).closest('li')!.remove();
    button('b').focus();
  });
  button('a').focus();
  await userEvent.keyboard('{Enter>9/}');
  expect(rows.textContent).toBe('b');
});

test('the focus stays away from a field that was left on purpose, and after a tap, or a phone would open its keyboard', async () => {
  document.body.insertAdjacentHTML('beforeend', DIALOG);
  find('input').focus();
  find('input').blur();
  await wait();
  expect(document.activeElement).toBe(document.body);
  button('send').focus();
  dispatchEvent(new PointerEvent('pointerdown'));
  button('send').remove();
  await wait();
  expect(document.activeElement).toBe(document.body);
});
