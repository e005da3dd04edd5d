import type { Page } from 'playwright-core';
import type { CafmApi } from '~/cafm-viewer/engine/CafmApi';

declare const cafmFenPoint: CafmApi;

export type Spot = readonly [x: number, y: number];

export interface ShownMark {
  id: string;
  name: string;
  /** The middle on the screen. */
  at: Spot;
  /** The size at a zoom of 100 %. */
  size: Spot;
}

/** The pins and shapes on the drawing of a building that is on the screen, as far as they are drawn. */
export const readMarks = (page: Page): Promise<ShownMark[]> =>
  page.evaluate(() => {
    const frame = document.querySelector('#cafm-id')?.getBoundingClientRect();
    if (!frame || !('cafmFenPoint' in window)) return [];
    return cafmFenPoint.getAllAnnotationElements().map((mark) => {
      const { minx, miny, maxx, maxy } = mark.getScreenBounds();
      const { w, h } = mark.getBoundingBox();
      const at: [number, number] = [frame.left + (minx + maxx) / 2, frame.top + (miny + maxy) / 2];
      return { id: mark.getId(), name: mark.data().name!, at, size: [w, h] as const };
    });
  });

export const countMarks = async (page: Page, name = 'anno-'): Promise<number> =>
  (await readMarks(page)).filter((mark) => mark.name.startsWith(name)).length;

/** The picture on the screen, once it is complete. */
export async function readPicture(page: Page): Promise<string | undefined> {
  await page.waitForFunction(() => !cafmFenPoint.isDrawing());
  return page.evaluate(() => cafmFenPoint.getScreenImage());
}

export async function drag(page: Page, from: Spot, ...way: Spot[]): Promise<void> {
  await page.mouse.move(...from);
  await page.mouse.down();
  for (const spot of way) await page.mouse.move(...spot, { steps: 3 });
  await page.mouse.up();
}

/** Chooses a tool over the drawing, which must have loaded before. */
export const chooseTool = (page: Page, name: string): Promise<void> =>
  page.getByRole('toolbar').getByRole('button', { name, exact: true }).click();

/** The same with a finger, which needs a screen for touch. */
export async function dragFinger(page: Page, ...way: Spot[]): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  for (const [step, [x, y]] of way.entries()) {
    const type = step ? 'touchMove' : 'touchStart';
    await finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y }] });
    // The page looks at a gesture once for each picture that it draws.
    await page.evaluate(() => new Promise(requestAnimationFrame));
  }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await finger.detach();
}
