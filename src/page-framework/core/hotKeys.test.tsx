import Dialog from '@mui/material/Dialog';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { type HotKeys, hotKeys } from './hotKeys';
import { PageLock } from './PageLock';

const lock = new PageLock(() => {});

function addScope(html: string, keys: HotKeys): HTMLElement {
  const container = document.body.appendChild(document.createElement('main'));
  container.innerHTML = html;
  const scope = container.firstElementChild as HTMLElement;
  onTestFinished(hotKeys(scope, keys, lock));
  return scope;
}

/** Returns true if the event's default action was prevented. */
const press = (init: KeyboardEventInit, target: Element = document.body) =>
  !target.dispatchEvent(new KeyboardEvent('keydown', { bubbles: true, cancelable: true, ...init }));

afterEach(() => document.querySelectorAll('main').forEach((container) => container.remove()));

test.each<[string, KeyboardEventInit, string, string | undefined]>([
  ['a letter in a Russian layout', { code: 'KeyF', key: 'а' }, 'button', 'filter'],
  ['the same letter with Ctrl', { code: 'KeyF', ctrlKey: true }, 'button', 'search'],
  ['the same letter with Command', { code: 'KeyF', metaKey: true }, 'button', 'search'],
  ['a letter on a checkbox', { code: 'KeyF' }, '[type=checkbox]', 'filter'],
  ['a letter in a field', { code: 'KeyF' }, 'textarea', undefined],
  ['selecting the text of a field', { code: 'KeyA', ctrlKey: true }, 'textarea', undefined],
  ['another shortcut in a field', { code: 'KeyF', ctrlKey: true }, 'textarea', 'search'],
  ['an arrow in a field', { code: 'ArrowDown' }, 'textarea', 'next'],
  ['a key whose action declines', { code: 'KeyC' }, 'button', undefined],
])('%s', (_, key, target, action) => {
  const done: string[] = [];
  const page = addScope('<div class="kv-page"><button></button><input type="checkbox"><textarea></textarea></div>', {
    KeyF: () => done.push('filter'),
    'Ctrl+KeyF': () => done.push('search'),
    'Ctrl+KeyA': () => done.push('all'),
    ArrowDown: () => done.push('next'),
    KeyC: () => false,
  });
  expect(press(key, page.querySelector(target)!)).toBe(Boolean(action));
  expect(done).toEqual(action ? [action] : []);
});

test('a button takes Enter for a click, but not together with Ctrl', () => {
  const done: string[] = [];
  const page = addScope('<p><button></button></p>', { 'Ctrl+Enter': () => done.push('apply') });
  const button = page.firstElementChild as HTMLButtonElement;
  button.onkeydown = () => done.push('click');
  press({ code: 'Enter' }, button);
  press({ code: 'Enter', ctrlKey: true }, button);
  expect(done).toEqual(['click', 'apply']);
});

test.each(['menu', 'dialog'])('a %s that only holds the focus takes the keys from the page', (role) => {
  const done: string[] = [];
  addScope('<div class="kv-page">page</div>', { KeyF: () => done.push('page'), KeyC: () => done.push('page') });
  const layer = addScope(`<div role="${role}"><button></button></div>`, { KeyF: () => done.push('layer') });
  for (const code of ['KeyF', 'KeyC']) press({ code }, layer.firstElementChild!);
  expect(done).toEqual(['layer']);
});

test('only the top of page, popup and dialog takes keys, and a page that was left meanwhile stays silent', async () => {
  let taker: string | undefined;
  const keysOf = (name: string) => ({ KeyF: () => (taker = name) });
  const whoTakes = () => ((taker = undefined), press({ code: 'KeyF' }), taker);
  const page = addScope('<div class="kv-page">page</div>', keysOf('page'));
  expect(whoTakes()).toBe('page');

  const popup = addScope('<div class="kv-page kv-page-popup">popup</div>', keysOf('popup'));
  lock.hold(popup, {});
  expect(whoTakes()).toBe('popup');

  const root = createRoot(document.createElement('div'));
  root.render(
    <Dialog open>
      <p ref={(text) => hotKeys(text!, keysOf('dialog'), lock)}>dialog</p>
    </Dialog>,
  );
  await vi.waitFor(() => expect(whoTakes()).toBe('dialog'));
  root.unmount();
  expect(whoTakes()).toBe('popup');

  page.hidden = popup.hidden = true;
  lock.release(popup);
  expect(whoTakes()).toBeUndefined();
  page.hidden = false;
  expect(whoTakes()).toBe('page');
});
