import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { rest, tap } from './olderPages.ts';

export type Spot = readonly [x: number, y: number];
type Editor = typeof window & { fenPoint: PublicApi };

const COVER = '.tq-plan-load-overflow';

export const planId = (parent: { id: string }, name: string): string => idOf(`plan ${parent.id} ${name}`);
export const sheetId = (plan: string, name: string): string => idOf(`sheet ${plan} ${name}`);

/** Waits until the sheet is drawn and its cover has gone. */
export async function awaitSheet(page: Page): Promise<void> {
  await page.locator('.edit-toolbox').waitFor();
  await page.locator(COVER).waitFor({ state: 'hidden' });
  await page.waitForFunction(() => !(window as Editor).fenPoint.isDrawing());
  await rest(page);
}

/** From the plan to the window. */
export const locate = (page: Page, [x, y]: Spot): Promise<Spot> =>
  page.evaluate(
    ([left, top]) => {
      const { fenPoint } = window as Editor;
      const [offset, zoom] = [fenPoint.offset(), fenPoint.zoom() / 100];
      const place = document.querySelector('.fenpoint-container')!.getBoundingClientRect();
      return [place.left + (left + offset.x) * zoom, place.top + (top + offset.y) * zoom] as const;
    },
    [x, y] as const,
  );

/** Drags over the sheet, with a finger where the page has touch. The spots are in units of the plan. */
export async function drag(page: Page, ...spots: [Spot, ...Spot[]]): Promise<void> {
  const [first, ...others] = await Promise.all(spots.map((spot) => locate(page, spot)));
  if (await page.evaluate(() => navigator.maxTouchPoints > 0)) {
    const browser = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: Spot[]) =>
      browser.send('Input.dispatchTouchEvent', { type, touchPoints: at.map(([x, y], id) => ({ x, y, id })) });
    await touch('touchStart', first!);
    for (const spot of others) await touch('touchMove', spot);
    await touch('touchEnd');
  } else {
    await page.mouse.move(...first!);
    await page.mouse.down();
    for (const spot of others) await page.mouse.move(...spot, { steps: 3 });
    await page.mouse.up();
  }
  await rest(page);
}

/** A group's button first takes the tool that it shows, and then opens its list. */
export async function choose(page: Page, group: string, name: string): Promise<void> {
  const button = page.locator(`[data-toolname="${name}"]`);
  while (!(await button.isVisible())) await tap(page.locator(`.tool-group-${group}`));
  await tap(button);
}

/** Polls what has been added to the sheet's own drawing, by the names of the figures. */
export const added = (page: Page, type: string) =>
  expect.poll(() =>
    page.evaluate((wanted) => {
      const figures: { type?: string; name?: string }[] = [];
      (window as Editor).fenPoint.processDynamicElements((part) => void figures.push(part.data()));
      return figures.filter((figure) => figure.type === wanted).map(({ name }) => name);
    }, type),
  );
