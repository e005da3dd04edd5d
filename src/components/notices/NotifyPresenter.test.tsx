import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { Notify } from './Notify';
import { NotifyPresenter } from './NotifyPresenter';
import { richText } from './richText';

/** Does not close by itself during a test. */
const LASTING = { autoHideDuration: 600_000 };

const shown = () => [...document.querySelectorAll('.notistack-Snackbar')].map((notice) => notice.textContent);

test('notices that follow quickly are all shown, in one area', async () => {
  const presenter = NotifyPresenter.getInstance();
  presenter.showNotification('first', { variant: 'success' });
  presenter.showNotification('sec<b>ond</b>', { variant: 'success' });
  Notify.info('third', { variant: 'error' } as object);
  await expect.poll(shown).toEqual(['first', 'second', 'third']);
  expect(presenter.notification).toMatchObject({ message: 'third', options: { variant: 'info' } });
  expect(document.querySelectorAll('.notistack-SnackbarContainer')).toHaveLength(1);
});

test('a notice is not repeated while it is shown, but is when it fades out', async () => {
  const presenter = NotifyPresenter.getInstance();
  const refused = () =>
    [...document.querySelectorAll('.notistack-Snackbar')].filter((each) => each.textContent === 'no');
  presenter.showNotification('<b>no</b>', { variant: 'error' });
  presenter.showNotification('<b>no</b>', { variant: 'error' });
  await vi.waitFor(() => expect(refused()).toHaveLength(1));
  const [first] = refused();
  await new Promise((resolve) => setTimeout(resolve, 500));
  first!.querySelector('button')!.click();
  presenter.showNotification('<b>no</b>', { variant: 'error' });
  await vi.waitFor(() => expect([first!.isConnected, refused().length]).toEqual([false, 1]));
});

test('notices close with their cause: those about one thing, or all, also while they wait for their turn', async () => {
  Notify.close();
  await expect.poll(shown).toEqual([]);
  for (const about of ['name', 'phone']) Notify.error('required', { ...LASTING, about });
  Notify.error('too short', { ...LASTING, about: 'password' });
  Notify.close('password');
  Notify.close('name');
  await expect.poll(shown).toEqual(['required']);
  for (const text of ['first', 'second', 'third', 'fourth']) Notify.error(text, LASTING);
  Notify.close();
  Notify.info('welcome', LASTING);
  await expect.poll(shown).toEqual(['welcome']);
});

test('a notice with a text that nobody else has is not pushed out by later ones', async () => {
  Notify.close();
  await expect.poll(shown).toEqual([]);
  Notify.warning('mine', { persist: true });
  await expect.poll(shown).toEqual(['mine']);
  for (const text of ['first', 'second', 'third']) Notify.error(text, LASTING);
  await expect.poll(shown).toEqual(['mine', 'second', 'third']);
  Notify.close();
});

test('of many notices that stay, each is seen: one at a time about the same thing, and an ordinary one takes none away', async () => {
  Notify.close();
  await expect.poll(shown).toEqual([]);
  const closeFirst = () => document.querySelector<HTMLElement>('.notistack-Snackbar button')!.click();
  for (const text of ['1<br>x', '2', '3', '3', '4']) Notify.error(text, { persist: true, about: 'loss' });
  for (const about of ['name', 'phone']) Notify.error(about, { persist: true, about });
  Notify.info('saved', LASTING);
  await expect.poll(shown).toEqual(['1x', 'name', 'saved']);
  closeFirst();
  await expect.poll(shown).toEqual(['name', 'saved', '234']);
  closeFirst();
  await expect.poll(shown).toEqual(['saved', '234', 'phone']);
  Notify.close('loss');
  await expect.poll(shown).toEqual(['saved', 'phone']);
  Notify.close();
});

test('notices with long texts, such as one of the user that was not saved, leave their buttons on the screen', async () => {
  Notify.close();
  await expect.poll(shown).toEqual([]);
  for (const text of ['first ', 'second ', 'third ']) Notify.warning(text.repeat(1000), LASTING);
  await expect.poll(() => shown().length).toBe(3);
  const heights = [...document.querySelectorAll('.notistack-Snackbar')].map(({ clientHeight }) => clientHeight);
  expect(heights.reduce((sum, height) => sum + height)).toBeLessThan(innerHeight);
  Notify.close();
});

test('notices that read the same open each its own, until the logout', async () => {
  const presenter = NotifyPresenter.getInstance();
  const opened: string[] = [];
  const buttons = () => [...document.querySelectorAll('button')].filter(({ textContent }) => textContent === 'Open');
  for (const id of ['a', 'b']) presenter.showNotification('hidden', { variant: 'info', onOpen: () => opened.push(id) });
  await vi.waitFor(() => expect(buttons()).toHaveLength(2));
  for (const button of buttons()) button.click();
  expect(opened.toSorted()).toEqual(['a', 'b']);
  await vi.waitFor(() => expect(buttons()).toEqual([]));

  presenter.showNotification('hidden', { ...LASTING, variant: 'info', onOpen: () => {} });
  await vi.waitFor(() => expect(buttons()).toHaveLength(1));
  Broadcast.trig(CalverinEvents.onLogout);
  await expect.poll(buttons).toEqual([]);
});

test.each([
  ['One<br>two <b onclick="alert(1)">three</b>', 'One<br/>two <b>three</b>'],
  ['<img src=x onerror=alert(1)> A < B & C', '&lt;img src=x onerror=alert(1)&gt; A &lt; B &amp; C'],
  ['<brick> <article>', '&lt;brick&gt; &lt;article&gt;'],
  ['Plan &lt;1&gt;', 'Plan &lt;1&gt;'],
  ['<a href="javascript:alert(1)">here</a>', 'here'],
  ['<a href=" java\tscript:alert(1)">here</a>', 'here'],
  [
    '<a href="https://example.com" target="_self" style="x">here</a>',
    '<a href="https://example.com" target="_self" rel="noopener noreferrer">here</a>',
  ],
  ['<a href="tel:+7">call</a>', '<a href="tel:+7" target="_blank" rel="noopener noreferrer">call</a>'],
])('the text %j', (text, expected) => {
  expect(renderToStaticMarkup(<>{richText(text)}</>)).toBe(expected);
});
