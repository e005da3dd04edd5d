import { expect, test } from 'vitest';
import type { CafmApi } from '~/cafm-viewer/engine/CafmApi';
import type { Engine } from '~/drawing-core/engine/Engine';
import { makeRandom } from '../src/drawing-core/samplePlan.testing.ts';
import { openApp } from './journey.ts';

declare const galleryEngine: Engine & { readonly api: CafmApi };

type Spot = readonly [x: number, y: number];

test('rooms of a building are selected, marks lie under and over its lines, and the picture stays whole', async () => {
  const { page, errors } = await openApp({ at: '#/gallery/section=cafm', width: 1440 });
  await page.locator('.sheet-time').waitFor();
  const settled = () =>
    page.waitForFunction(() => !galleryEngine.gesture.isWorking() && !galleryEngine.api.isDrawing());
  const choose = async (name: string) => {
    const button = `[data-toolname="${name}"]`;
    while (!(await page.isVisible(button))) await page.click('.tool-group-anno');
    await page.click(button);
  };
  const drag = async (from: Spot, to: Spot) => {
    await page.mouse.move(...from);
    await page.mouse.down();
    await page.mouse.move(...to, { steps: 3 });
    await page.mouse.up();
  };
  const readSelected = () => page.evaluate(() => galleryEngine.api.getSelectedElementsIds());
  const readMarks = () =>
    page.evaluate(() => {
      const { elements } = galleryEngine;
      const marks = galleryEngine.api.getAllAnnotationElements();
      return marks.map((part) => `${part.data().name} ${elements.isAdded(part) ? 'over' : 'under'} the lines`);
    });

  await choose('select');
  await page.mouse.click(600, 500);
  expect(await readSelected()).toEqual([expect.stringContaining('room-')]);

  await choose('anno-line');
  await drag([450, 650], [800, 720]);
  await choose('anno-box');
  await drag([450, 450], [800, 620]);
  expect(await readMarks()).toEqual(['anno-box under the lines', 'anno-line over the lines']);

  await choose('move');
  const random = makeRandom(17);
  const anywhere = (): Spot => [400 + Math.floor(random() * 600), 250 + Math.floor(random() * 400)];
  for (let step = 0; step < 20; step++) {
    await drag(anywhere(), anywhere());
    if (step % 4 === 0) await page.mouse.wheel(0, random() < 0.6 ? -100 : 100);
    if (step % 3 === 0) await settled();
  }
  await settled();
  const isWhole = await page.evaluate(async () => {
    const shown = galleryEngine.api.getScreenImage();
    await new Promise<void>((resolve) => galleryEngine.api.redraw(resolve));
    return shown === galleryEngine.api.getScreenImage();
  });
  expect(isWhole).toBe(true);

  await page.click('text=Whole plan');
  await settled();
  await choose('select');
  await page.mouse.click(625, 685);
  await page.keyboard.press('Delete');
  expect(await readMarks()).toEqual(['anno-box under the lines']);
  expect(errors).toEqual([]);
});
