/*
 * Checks that the address and the pages on screen stay in step through slides, popups, reloads,
 * refused addresses, the first start and links handed to a phone. The tests tap buttons, change
 * the hash or step through the history, then compare the headings given by `shown` with the hash
 * given by `addressOf`. Both are needed, since one could change without the other.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from '../steps/journey.ts';
import { rest } from '../steps/olderPages.ts';

/** What the phone calls with a link to the app. */
interface LinkTarget {
  handleOpenURL(url: string): void;
}

/**
 * Joins the headings of the open pages in document order, so a page with a popup reads
 * 'Lobby,Photo'. A page that is sliding out may still be counted, which is why callers poll.
 */
const shown = (page: Page) =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll('.kv-container > .kv-page h1'), ({ textContent }) => textContent).join(),
  );
const addressOf = (page: Page) => new URL(page.url()).hash;

/**
 * Takes the last match, as a page and the popup after it may hold buttons of the same name.
 */
async function tap(page: Page, name: string): Promise<void> {
  await rest(page);
  await page.getByRole('button', { name, exact: true }).last().click();
}

test.each([50, 300])(
  'a step back %i ms into a slide returns to the page, and to where it was scrolled',
  async (wait) => {
    const { page } = await openApp({ as: 'admin', at: '#/sample-lobby', motion: true });
    await page.getByText('Floor 40').scrollIntoViewIfNeeded();
    const top = await page.evaluate(() => scrollY);
    // The change, the wait and the step back run inside one call in the browser, so trips between
    // test and page do not stretch the delay.
    await page.evaluate(async (ms) => {
      location.hash = '#/sample-roof';
      await new Promise((done) => setTimeout(done, ms));
      history.back();
    }, wait);
    await expect.poll(() => page.locator('.kv-slide').count()).toBe(0);
    await expect.poll(() => shown(page)).toBe('Lobby');
    expect(addressOf(page)).toBe('#/sample-lobby');
    await expect.poll(() => page.evaluate(() => scrollY)).toBe(top);
  },
);

test('a popup follows another; steps back close it; a tap beside it, too', async () => {
  const { page } = await openApp({ as: 'admin', at: '#/sample-lobby' });
  await tap(page, 'Photo');
  await expect.poll(() => shown(page)).toBe('Lobby,Photo');
  await tap(page, 'Layers');
  // Two headings, not three: Layers takes the place of Photo. That is why one step back leads to
  // the Lobby and not to Photo.
  await expect.poll(() => shown(page)).toBe('Lobby,Layers');
  await page.goBack();
  await expect.poll(() => shown(page)).toBe('Lobby');
  await page.goBack();
  expect(addressOf(page)).toBe('#/sample-lobby');

  await tap(page, 'Photo');
  await expect.poll(() => shown(page)).toBe('Lobby,Photo');
  await rest(page);
  await page.mouse.click(20, 700);
  await expect.poll(() => shown(page)).toBe('Lobby');
  // The address is polled as well, because it may change a moment after the popup has gone.
  await expect.poll(() => addressOf(page)).toBe('#/sample-lobby');
});

test('a reload opens the same page with its popup; an address from outside opens no modal one', async () => {
  const { page } = await openApp({ as: 'admin', at: '#/sample-roof/pj=1/layers=sample-layers' });
  await expect.poll(() => shown(page)).toBe('Roof,Layers');
  await page.reload();
  await expect.poll(() => shown(page)).toBe('Roof,Layers');
  // The popup named in this address is a modal one, so the page opens alone, whereas the layers
  // popup above opened from its address.
  await page.evaluate(() => (location.hash = '#/sample-roof/modal-page=sample-photo'));
  await expect.poll(() => shown(page)).toBe('Roof');
});

test('a refused address keeps the page, and the way back works', async () => {
  const { page, errors } = await openApp({ as: 'admin', at: '#/sample-lobby' });
  await tap(page, 'Roof');
  await expect.poll(() => shown(page)).toBe('Roof');
  await page.evaluate(() => (location.hash = '#/sample-closed'));
  await expect.poll(() => errors.join()).toContain('no access to page: sample-closed');
  // Setting the hash put an entry on top of Roof's even though the page was refused, so it takes
  // two steps to reach the Lobby.
  await page.goBack();
  await page.goBack();
  await expect.poll(() => shown(page)).toBe('Lobby');
});

// The columns are the title, the user, the address opened and the address expected. A popup's
// address or a reset link without a token gives a logged-in user the dashboard.
test.each([
  ['nobody', undefined, '', '#/login'],
  ['nobody at a page for users', undefined, '#/app-settings', '#/login'],
  ['a user', 'admin', '', '#/dashboard-projects'],
  ['a user at the login', 'admin', '#/login', '#/dashboard-projects'],
  ['a user at a page', 'admin', '#/sample-roof/pj=1', '#/sample-roof/pj=1'],
  ['a user at a popup', 'admin', '#/layers', '#/dashboard-projects'],
  ['a user with a reset link that has no token', 'admin', '#/start', '#/dashboard-projects'],
  ['nobody at a former address of the checklists', undefined, '#/checklists/1', '#/login'],
])('the first page for %s', async (_, as, at, expected) => {
  const { page } = await openApp({ as, at });
  // `addressOf` reads at once without waiting, so a page has to be there first.
  await page.locator('.kv-container > .kv-page').waitFor();
  expect(addressOf(page)).toBe(expected);
});

test('a phone opens the page of a link, and returns to it after a restart', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true, at: '#/sample-lobby' });
  await page.locator('.page-sample-lobby').waitFor();
  const follow = (url: string) =>
    page.evaluate((link) => (globalThis as unknown as LinkTarget).handleOpenURL(link), url);
  await follow('tarnell:///#/sample-roof/pj=2');
  await expect.poll(() => shown(page)).toBe('Roof');
  expect(addressOf(page)).toBe('#/sample-roof/pj=2');
  // The start link is followed at once by another one and must not get in its way. From both kinds
  // of link, the app's own scheme and https, the part from the hash sign on is what ends up in the
  // address.
  await follow('tarnell:///#/start');
  await follow('https://site2.example:8443/#/sample-roof/pj=3');
  await expect.poll(() => addressOf(page)).toBe('#/sample-roof/pj=3');
  // Leaving for a blank page first makes the next visit a true restart. Its address names no page,
  // so Roof can come only from what the app has kept.
  await page.goto('about:blank');
  await page.goto(`${space.url}/?phone`);
  await expect.poll(() => shown(page)).toBe('Roof');
});
