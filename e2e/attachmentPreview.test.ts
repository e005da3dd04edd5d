import { Buffer } from 'node:buffer';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../local/server/sample/places.ts';
import { openApp } from './journey.ts';
import { rest, tap } from './olderPages.ts';
import { addressOf, answer } from './projectPages.ts';

const POPUP = '.page-attachment-preview';
const ISSUES = addressOf('project-remarks', projects.house1);

async function openPhoto(page: Page, name: string): Promise<void> {
  await page.getByRole('dialog').getByText(name).click();
  await page.locator(`${POPUP} .canvas-container img`).waitFor();
  await rest(page);
}

/** The colour of a pixel of a stored picture, and its size. */
const readPicture = (page: Page, address: string, x: number, y: number) =>
  page.evaluate(
    async ([url, left, top]) => {
      const picture = await createImageBitmap(await (await fetch(url)).blob());
      const canvas = new OffscreenCanvas(picture.width, picture.height);
      const context = canvas.getContext('2d')!;
      context.drawImage(picture, 0, 0);
      return { width: picture.width, color: [...context.getImageData(left, top, 1, 1).data].slice(0, 3) };
    },
    [address, x, y] as const,
  );

test('a photo is zoomed, marked and saved under its id; unsaved marks are asked for', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: ISSUES, width: 1440 });
  await page.getByText('Трещина в штукатурке').first().click();
  await page.getByRole('tab', { name: 'Files' }).click();
  await openPhoto(page, 'Холл-1.png');
  const picture = page.locator(`${POPUP} .canvas-container img`);
  const width = await picture.evaluate((image: HTMLImageElement) => image.naturalWidth);

  await tap(page.locator('.btn-edit-attachment'));
  await page.locator(`${POPUP} #hand.active`).waitFor();
  const box = (await picture.boundingBox())!;
  const middle = [box.x + box.width / 2, box.y + box.height / 2] as const;
  await page.mouse.move(...middle);
  for (let notch = 0; notch < 20; notch++) await page.mouse.wheel(0, -100);
  await expect.poll(async () => Math.round(((await picture.boundingBox())!.width / box.width) * 10)).toBe(30);
  await page.locator(`${POPUP} #line`).click();
  await page.mouse.move(middle[0] - 90, middle[1]);
  await page.mouse.down();
  await page.mouse.move(middle[0] + 90, middle[1], { steps: 5 });
  await page.mouse.up();
  await rest(page);

  const question = answer(page);
  await tap(page.locator('.btn-close-attachment'));
  expect(await question).toContain('Do you really want to exit editing mode?');
  await page.locator(POPUP).waitFor({ state: 'hidden' });
  expect(await space.requests('PUT /nrs/attachment')).toEqual([]);

  await openPhoto(page, 'Холл-1.png');
  await tap(page.locator('.btn-edit-attachment'));
  await page.locator(`${POPUP} #line`).click();
  await page.mouse.move(middle[0] - 90, middle[1]);
  await page.mouse.down();
  await page.mouse.move(middle[0] + 90, middle[1], { steps: 5 });
  await page.mouse.up();
  await rest(page);
  await page.locator(`${POPUP} #save`).click();
  await page.locator(POPUP).waitFor({ state: 'hidden' });
  await expect.poll(async () => (await space.requests('PUT /nrs/attachment')).length).toBe(1);
  const [request] = await space.requests('PUT /nrs/attachment');
  const { file } = request!.body as { file: string };
  expect(Buffer.from(file.split(',')[1]!, 'base64').length).toBeGreaterThan(1000);
  expect(await readPicture(page, file, width / 2, ((middle[1] - box.y) / box.height) * width * 0.75)).toEqual({
    width,
    color: [255, 0, 0],
  });
});
