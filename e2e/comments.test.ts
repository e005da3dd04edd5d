import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, Space } from './journey.ts';

const AT = '#gallery/comments';

async function write(page: Page, text: string): Promise<void> {
  await page.getByLabel('New comment').fill(text);
  await page.getByRole('button', { name: 'Send' }).click();
  await page.getByText(text).waitFor();
}

async function sentTo(space: Space): Promise<string[]> {
  const requests = await space.requests('POST /nrs/comment');
  return requests.map(({ body }) => (body as { text: string }).text);
}

test('comments outlive a lost server and a reload, and arrive once, in order', async () => {
  const space = new Space();
  const [{ page }, other] = await Promise.all(['admin', 'orlova'].map((as) => openApp({ as, at: AT, space })));
  await other.page.getByRole('listitem').first().waitFor();
  await page.getByText('Online').waitFor();

  await space.setFaults({ match: '/nrs/*', drop: true }, { match: '/rs/*', drop: true });
  const texts = ['Grout is missing', 'Tiles are on site', 'Nobody may read this', 'Done by Friday'];
  for (const text of texts) await write(page, text);
  await page.reload();
  await page.getByText('Offline').waitFor();
  await page.clock.install();

  await space.clearFaults();
  await space.setFaults({ match: 'POST /nrs/comment', nth: 3, refuse: 129 });
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await page.getByText('Online').waitFor();
  expect(await sentTo(space)).toEqual([]);
  await page.clock.fastForward(10_000);
  await expect.poll(() => sentTo(space)).toEqual(texts);
  await page.getByText('Not saved: “Nobody may read this”').waitFor();

  for (const { page: window } of [{ page }, other]) {
    await window.getByText('Done by Friday').waitFor();
    const shown = await window.getByRole('listitem').allTextContents();
    expect(shown.slice(-3)).toEqual(['Grout is missing', 'Tiles are on site', 'Done by Friday']);
  }
  expect(await page.evaluate(() => localStorage.getItem('kv-command-queue-storage'))).toContain('"val":[]');
});
