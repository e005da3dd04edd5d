import { mkdtemp, rm, truncate, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { ElementHandle, Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { openApp } from '../steps/journey.ts';
import { holdBack } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';
import { passTimeUntil } from '../steps/passTimeUntil.ts';
import { notice } from '../steps/projectPages.ts';

const AT = `#/formInstance-instances/form-id=${idOf('form question')}`;
const QUESTION = 'Примыкание кровли к парапету';
const MARKUP = '<b>A & B</b> javascript:alert(1)';
const TOO_LARGE_BYTES = 50 * 2 ** 20 + 1;

const SCREENS = [
  { locale: 'ru', width: 390, touch: true, view: 'Посмотреть ленту', send: 'Отправить', close: 'Закрыть' },
  { locale: 'en', width: 1440, touch: false, view: 'View feed', send: 'Send', close: 'Close' },
] as const;

const feed = (page: Page) => page.locator('[role=dialog]:has(#input-feed)');
const posts = (page: Page) => feed(page).locator('#scroll li');

async function openFeed(page: Page, view: string): Promise<void> {
  await page.getByText(QUESTION).first().click();
  await page.getByRole('button', { name: view }).click();
  await posts(page).first().waitFor();
  await rest(page);
}

async function write(page: Page, text: string, send: string): Promise<void> {
  await feed(page).getByRole('textbox').fill(text);
  await feed(page).getByRole('button', { name: send }).click();
  await expect.poll(() => feed(page).getByRole('textbox').inputValue()).toBe('');
}

/** The top of a post moves when the label of its day goes to an older one. */
async function bottomOf(post: ElementHandle | null): Promise<number> {
  const { y, height } = (await post!.boundingBox())!;
  return y + height;
}

/** Files on the disk: the browser's driver passes no large ones. */
async function makeFiles(...names: string[]): Promise<string[]> {
  const folder = await mkdtemp(join(tmpdir(), 'feed-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  const paths = names.map((name) => join(folder, name));
  for (const path of paths) await writeFile(path, 'x');
  return paths;
}

test.each(SCREENS)(
  'a feed is read back to its first post, and takes messages, links and files: $locale, $width px',
  async ({ view, send, close, ...screen }) => {
    const { page, space } = await openApp({ as: 'orlova', at: AT, ...screen });
    await openFeed(page, view);
    expect(await findSerious(page, '[role=dialog]:has(#scroll)')).toEqual([]);

    // An older page must not move the posts that the user is looking at.
    const older = await holdBack(page, /platform\/feed\/feeds/);
    const topmost = await posts(page).last().elementHandle();
    await feed(page)
      .locator('#scroll')
      .evaluate((place) => place.scrollTo(0, -place.scrollHeight));
    await expect.poll(() => older.count).toBe(1);
    await rest(page);
    const before = await bottomOf(topmost);
    const count = await posts(page).count();
    older.release();
    await expect.poll(() => posts(page).count()).toBeGreaterThan(count);
    await expect.poll(async () => Math.abs((await bottomOf(topmost)) - before)).toBeLessThan(2);

    while (!(await posts(page).filter({ hasText: 'Вопрос создан' }).count())) {
      await feed(page)
        .locator('#scroll')
        .evaluate((place) => place.scrollTo(0, -place.scrollHeight));
      await rest(page);
    }
    await expect.poll(() => posts(page).count()).toBe(25);

    await write(page, MARKUP, send);
    await write(page, 'https://standards.example/roofing?a=1&b=2', send);
    await posts(page).filter({ hasText: MARKUP }).waitFor();
    await expect.poll(() => feed(page).getByRole('link', { name: 'b=2' }).getAttribute('href')).toContain('a=1&b=2');
    await expect.poll(() => posts(page).filter({ hasText: 'javascript' }).locator('a, b').count()).toBe(0);

    const uploads = await holdBack(page, /nrs\/attachment$/);
    const [kept, withdrawn, large] = await makeFiles('Узел 7.pdf', 'Черновик.pdf', 'Съёмка.mp4');
    await truncate(large!, TOO_LARGE_BYTES);
    await feed(page).locator('input[type=file]').setInputFiles([kept!, withdrawn!, large!]);
    await notice(page, /50 (Mb|Мб)/).waitFor();
    const waiting = feed(page).getByRole('button', { name: /^(Cancel|Отменить)$/ });
    await expect.poll(() => waiting.count()).toBe(2);
    // The first file stands lowest.
    await waiting.last().click();
    await expect.poll(() => waiting.count()).toBe(1);
    await feed(page).getByRole('button', { name: close }).click();
    await feed(page).waitFor({ state: 'detached' });
    uploads.release();
    await expect.poll(() => space.requests('POST /platform/feed/posts')).toHaveLength(3);

    const { page: other } = await openApp({ as: 'clarke', space, at: AT });
    await openFeed(other, 'View feed');
    await feed(other).getByText('Узел 7.pdf').waitFor();
    await expect.poll(() => feed(other).getByText('Марина Орлова').count()).toBeGreaterThan(0);
    await expect.poll(() => feed(other).getByText('Черновик.pdf').count()).toBe(0);

    await other.context().setOffline(true);
    await feed(other).getByText('Connect to the network').waitFor();
    await expect.poll(() => feed(other).getByRole('textbox').isDisabled()).toBe(true);
    await expect.poll(() => feed(other).getByRole('button', { name: 'Attach files' }).isDisabled()).toBe(true);
  },
);

test('a file that a phone has not sent when it is killed still becomes a post of its feed', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, phone: true, touch: true, width: 390, clock: true });
  await awaitSync(page);
  await openFeed(page, 'View feed');
  await space.setFaults({ match: 'POST /nrs/attachment', drop: true });
  const [file] = await makeFiles('Узел 7.pdf');
  await feed(page).locator('input[type=file]').setInputFiles(file!);
  await passTimeUntil(page, async () => (await space.requests('POST /nrs/attachment')).length > 0);
  await page.evaluate(() => globalThis.localPhone!.kill());
  await space.clearFaults();
  await page.reload();
  await passTimeUntil(page, async () => (await space.requests('POST /platform/feed/posts')).length > 0);
  await openFeed(page, 'View feed');
  await feed(page).getByText('Узел 7.pdf').waitFor();
});
