import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { dom } from '../dom/dom';
import { LostFocus } from './LostFocus';
import { Navigation } from './Navigation';

const ROWS = ['a', 'b', 'c'].map((id) => `<li id="${id}"><button>${id}</button><button>menu ${id}</button></li>`);
const GROUP = '<nav><button>tools</button><div class="tools"><button>box</button></div></nav>';
const PAGE = `<div class="page"><h1>Tasks</h1>${GROUP}<ul>${ROWS.join('')}</ul><ul id="done"></ul><button>add</button></div>`;
const DIALOG = '<div class="dialog" tabindex="-1"><button>close</button><input name="text"><button>send</button></div>';

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;
const button = (name: string) => [...document.querySelectorAll('button')].find((each) => each.textContent === name)!;
const focused = () => document.activeElement!;

beforeAll(() => LostFocus.install());
beforeEach(() => {
  vi.restoreAllMocks();
  document.body.innerHTML = `<main>${PAGE}</main>`;
  vi.spyOn(Navigation, 'getContainer').mockReturnValue(dom(find('main')));
  vi.spyOn(Navigation, 'getCurrentPage').mockImplementation(() => ({ content: dom(find('.page')) }) as never);
});

const openDialog = () => (document.body.insertAdjacentHTML('beforeend', DIALOG), button('send').focus());
const moveToDone = (id: string) => {
  const { outerHTML } = find(`#${id}`);
  find(`#${id}`).remove();
  find('#done').innerHTML = outerHTML;
};

test.each<[what: string, opener: string, change: () => unknown, place: string]>([
  ['a row goes: the next one', 'menu b', () => find('#b').remove(), 'c'],
  ['the last row goes: the last that is left', 'c', () => find('#c').remove(), 'menu b'],
  ['a row moves to another group', 'b', () => moveToDone('b'), 'b'],
  ['a list closes: the button that opens it', 'box', () => (find('.tools').hidden = true), 'tools'],
  ['a list is drawn anew', 'b', () => (find('ul').innerHTML = ROWS.join('')), 'b'],
  ['another page comes: its heading', 'b', () => (find('main').innerHTML = PAGE.replace('Tasks', 'Plans')), 'Plans'],
  ['a dialog closes', 'b', () => (openDialog(), find('.dialog').remove()), 'b'],
  [
    'a dialog removes the row that has opened it',
    'menu b',
    () => (openDialog(), find('#b').remove(), find('.dialog').remove()),
    'c',
  ],
])('%s', async (_, opener, change, place) => {
  button(opener).focus();
  dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  change();
  await expect.poll(() => focused().textContent).toBe(place);
});

test('dialogs that are closed leave nothing behind', async () => {
  const closed = ['a', 'b', 'c'].map((opener) => {
    openDialog();
    const dialog = find('.dialog');
    button(opener).focus();
    dialog.remove();
    return new WeakRef(dialog);
  });
  // The browser itself may hold the last one until its next frame.
  const findLeft = async () => {
    await cdp().send('HeapProfiler.collectGarbage');
    return closed.filter((dialog) => dialog.deref());
  };
  await expect.poll(findLeft).toEqual([]);
});

test('a button of a dialog disables itself: the field before it, even if the dialog has taken the focus', async () => {
  openDialog();
  dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  button('send').disabled = true;
  button('send').addEventListener('blur', () => find('.dialog').focus());
  await expect.poll(() => focused().getAttribute('name')).toBe('text');
});

test('a button that is disabled while it saves gets the focus back: a second press must not hit its neighbour', async () => {
  button('add').focus();
  dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  button('add').disabled = true;
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(focused()).toBe(document.body);
  button('add').disabled = false;
  await expect.poll(() => focused().textContent).toBe('add');
});

test('where a press removes its row, a held or an impatient key removes only one', async () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000);
  const rows = find('ul');
  rows.addEventListener('click', ({ target }) => (target as Element).closest('li')!.remove());
  button('a').focus();
  await userEvent.keyboard('{Enter>9/}');
  await expect.poll(() => focused().textContent).toBe('b');
  await userEvent.keyboard('{Enter} ');
  expect(rows.children).toHaveLength(2);
  now.mockReturnValue(2000);
  await userEvent.keyboard('{Enter}');
  expect(rows.children).toHaveLength(1);
});

test('a field that was left on purpose stays left, until it goes with its dialog', async () => {
  button('b').focus();
  openDialog();
  dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  button('send').blur();
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(focused()).toBe(document.body);
  find('.dialog').remove();
  await expect.poll(() => focused().textContent).toBe('b');
});

test.each([
  ['after a tap, or a phone would open its keyboard', new PointerEvent('pointerdown'), () => button('send')],
  [
    'while the user types, or he would go on elsewhere',
    new KeyboardEvent('keydown', { key: 'a' }),
    () => find('input'),
  ],
])('the focus stays away %s', async (_, event, findLost) => {
  openDialog();
  const lost = findLost() as HTMLInputElement | HTMLButtonElement;
  lost.focus();
  dispatchEvent(event);
  lost.disabled = true;
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(focused()).toBe(document.body);
});
