import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import type { DrawnFigure } from '../../src/drawing-core/tools/DrawnFigure.ts';
import { openApp } from '../steps/journey.ts';
import { tap as answerYes } from '../steps/olderPages.ts';
import { awaitSheet, locate as toWindow, planId, type Spot } from '../steps/planEditor.ts';

type Editor = typeof window & { fenPoint: PublicApi; written: string[] };
type Drawn = DrawnFigure & { text?: string };

/** A sheet without tasks and annotations. */
const FACADE = planId({ id: idOf(`folder ${projects.sectionA.id} АР — архитектурные решения`) }, 'Фасад 1–12');
const STEPS = 6;

/** A user with a mouse, or with fingers that the browser takes for real ones. */
async function openPlan(isTouch: boolean) {
  const { page } = await openApp({ as: 'orlova', at: `#/editor/pl=${FACADE}`, touch: isTouch });
  await awaitSheet(page);
  const browser = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...spots: Spot[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: spots.map(([x, y], id) => ({ x, y, id })) });
  const settle = () => page.waitForFunction(() => !(window as Editor).fenPoint.isDrawing());

  async function press(from: Spot, to = from): Promise<void> {
    await settle();
    if (isTouch) await touch('touchStart', from);
    else await page.mouse.move(...from).then(() => page.mouse.down());
    for (let step = 1; step <= STEPS && to !== from; step++) {
      const spot = from.map((start, axis) => start + ((to[axis]! - start) * step) / STEPS) as unknown as Spot;
      await (isTouch ? touch('touchMove', spot) : page.mouse.move(...spot));
    }
  }
  const release = (): Promise<unknown> => (isTouch ? touch('touchEnd') : page.mouse.up());
  const drag = (from: Spot, to = from) => press(from, to).then(release);
  const tap = (selector: string) => (isTouch ? page.tap(selector) : page.click(selector));

  /** A group's button first takes the tool that it shows, and then opens its list. */
  async function choose(group: string, name: string): Promise<void> {
    const button = `[data-toolname="${name}"]`;
    while (!(await page.isVisible(button))) await tap(`.tool-group-${group}`);
    await tap(button);
  }
  return { page, touch, settle, press, release, drag, tap, choose };
}

const readFigures = (page: Page) =>
  page.evaluate(() => {
    const drawn: Drawn[] = [];
    (window as Editor).fenPoint.processDynamicElements((part) => void drawn.push(part.data() as Drawn));
    return drawn;
  });

const readNames = async (page: Page) => (await readFigures(page)).map(({ name }) => name);

/** From the plan to the window. */
const locate = async (page: Page, x: number, y: number): Promise<Spot> => {
  const [left, top] = await toWindow(page, [x, y]);
  return [Math.round(left), Math.round(top)];
};

/** How many pixels of a canvas are of a color: red, green or blue far above the two others. */
const countPixels = (page: Page, channel: 0 | 1 | 2, selector = '.fenpoint-canvas') =>
  page.locator(selector).evaluate((canvas: HTMLCanvasElement, strong) => {
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
    let count = 0;
    for (let at = 0; at < data.length; at += 4) {
      const lead = data[at + strong]! - Math.max(data[at + ((strong + 1) % 3)]!, data[at + ((strong + 2) % 3)]!);
      if (lead > 60) count++;
    }
    return count;
  }, channel);

/** Labels are painted, so their texts can only be caught on the way to the canvas. */
const watchLabels = (page: Page) =>
  page.evaluate(() => {
    const { prototype } = CanvasRenderingContext2D;
    const fillText = Reflect.get(prototype, 'fillText');
    const editor = Object.assign(window, { written: [] as string[] });
    prototype.fillText = function (text, x, y) {
      if (this.fillStyle === '#ffffff') editor.written.push(text);
      fillText.call(this, text, x, y);
    };
  });

const takeLabels = (page: Page) => page.evaluate(() => (window as Editor).written.splice(0));

describe.each([
  ['a mouse', false],
  ['a finger', true],
])('with %s', (_, isTouch) => {
  test('every annotation is shown while it is drawn, and stays where it was drawn', async () => {
    const { page, press, release, drag, choose } = await openPlan(isTouch);
    const shapes = ['arrow', 'box', 'circle', 'cloud', 'cross', 'line', 'pen'].map((name) => `anno-${name}`);
    for (const [index, name] of shapes.entries()) {
      const from = [400 + index * 110, 300] as const;
      const before = await countPixels(page, 0);
      await choose('anno', name);
      await press(from, [from[0] + 42, 342]);
      await expect.poll(() => countPixels(page, 0, '.area-canvas'), { message: name }).toBeGreaterThan(40);
      await expect.poll(() => page.isVisible('.fenpoint-zoom-window')).toBe(true);
      await release();

      await expect.poll(() => countPixels(page, 0), { message: name }).toBeGreaterThan(before + 30);
      const { x, y } = (await readFigures(page)).at(-1)!.points[0]!;
      await expect.poll(() => locate(page, x, y)).toEqual(from);
      await expect.poll(() => page.isVisible('.fenpoint-zoom-window')).toBe(false);
    }

    await choose('anno', 'anno-text');
    await drag([500, 500]);
    // A finger can't type on the sheet: it gets a popup.
    if (isTouch) await page.locator('.new-name-edit-field').waitFor();
    await page.locator('input:focus').pressSequentially('Crack <b>2 mm</b>');
    await page.keyboard.press('Enter');
    await expect.poll(() => readNames(page)).toEqual([...shapes, 'anno-text']);
    await expect.poll(async () => (await readFigures(page)).at(-1)!.text).toBe('Crack <b>2 mm</b>');
  });

  test('the next annotation takes the chosen width and color', async () => {
    const { page, drag, tap, choose } = await openPlan(isTouch);
    const green = await countPixels(page, 1);
    await choose('anno', 'anno-box');
    await drag([400, 200], [500, 300]);

    await tap('.tool-el-size-tool');
    await tap('[data-pos="3"]');
    await tap('.tool-el-color-pick');
    const { x, y, width, height } = (await page.locator('.slider-hue').boundingBox())!;
    // It ends over the sheet, which must not close the panel.
    await drag([x + width / 2, y + 2], [x + 200, y + height / 3 + 0.1]);
    await tap('.tool-el-color-pick');
    await drag([600, 200], [700, 300]);

    await expect.poll(() => countPixels(page, 1)).toBeGreaterThan(green + 400);
    const [first, second] = (await readFigures(page)).map(({ styles }) => styles);
    expect(first).toEqual({ strokeStyle: 'rgb(255, 0, 0)', fillStyle: 'rgb(255, 0, 0)', lineWidth: 2 });
    expect(second).toEqual({ strokeStyle: 'rgb(0, 255, 0)', fillStyle: 'rgb(0, 255, 0)', lineWidth: 4 });
  });

  test('annotations are selected by a tap or a band, and removed', async () => {
    const { page, drag, tap, choose } = await openPlan(isTouch);
    const info = () => page.textContent('.fenpoint-select-bar-info');
    await choose('anno', 'anno-cloud');
    for (const x of [400, 600, 800]) await drag([x, 200], [x + 100, 300]);

    await tap('.tool-el-select');
    await drag([450, 250]);
    await expect.poll(info).toBe('Selected 1 item');
    await drag([950, 350], [550, 150]);
    await expect.poll(info).toBe('Selected 2 items');
    await (isTouch ? tap('[action="remove"]') : page.keyboard.press('Delete'));
    // Marks cannot be brought back.
    await answerYes(page.getByRole('button', { name: 'OK', exact: true }));
    await expect.poll(() => readNames(page)).toHaveLength(1);
  });

  test('the plan is moved and zoomed', async () => {
    const { page, drag, tap } = await openPlan(isTouch);
    const [x, y] = await locate(page, 1000, 1000);
    await drag([600, 400], [720, 460]);
    await expect.poll(() => locate(page, 1000, 1000)).toEqual([x + 120, y + 60]);

    await tap('.tool-el-scaleTool');
    await tap('[data-ui-test="scaleBtn150"]');
    await expect.poll(() => page.textContent('.tool-el-scaleTool .indicator')).toBe('150%');
    await expect.poll(() => page.getAttribute('.tool-el.active', 'data-toolname')).toBe('move');
  });

  test('measuring snaps to the corners of the title block', async () => {
    const { page, drag, choose } = await openPlan(isTouch);
    const beside = async (x: number, y: number, by: number): Promise<Spot> => {
      const [left, top] = await locate(page, x, y);
      return [left + by, top + by];
    };
    const [corner, opposite] = [await beside(1895, 1730, -2), await beside(2995, 1970, 2)];
    await watchLabels(page);

    await choose('measure', 'anno-mea-box');
    await drag(corner, opposite);
    await expect.poll(() => readNames(page)).toEqual(['anno-mea-box']);
    await expect.poll(async () => (await takeLabels(page)).slice(-3)).toEqual(['16.50m', '3.60m', '59.40m²']);
  });
});

test('only the main button draws, and the preview keeps its color when the window changes its size', async () => {
  const { page, press, release, choose } = await openPlan(false);
  await choose('anno', 'anno-pen');
  await page.mouse.click(600, 400, { button: 'right' });
  await press([400, 300], [500, 340]);
  await page.setViewportSize({ width: 1100, height: 700 });
  await page.locator('.area-canvas[width="1100"]').waitFor();
  await expect.poll(() => countPixels(page, 0, '.area-canvas')).toBeGreaterThan(40);
  await release();
  await expect.poll(() => readNames(page)).toEqual(['anno-pen']);
});

test('a circle tells its radius and area while the mouse is on it', async () => {
  const { page, drag, tap, settle, choose } = await openPlan(false);
  await choose('anno', 'anno-circle');
  await drag([600, 400], [660, 400]);
  await expect.poll(() => readNames(page)).toEqual(['anno-circle']);
  await tap('.tool-el-select');
  await settle();
  await watchLabels(page);
  const hover = async () => {
    for (const y of [400, 340]) await page.mouse.move(600, y);
    return (await takeLabels(page)).slice(-2);
  };
  await expect.poll(hover).toEqual([expect.stringMatching(/^\d.*m$/), expect.stringMatching(/m²$/)]);
});

test('two fingers zoom while the pen is in hand, and leave no stroke', async () => {
  const { page, touch, drag, choose } = await openPlan(true);
  const readZoom = async () => parseInt((await page.textContent('.tool-el-scaleTool .indicator'))!, 10);
  const zoom = await readZoom();
  await choose('anno', 'anno-pen');

  await touch('touchStart', [600, 400]);
  await touch('touchStart', [600, 400], [700, 400]);
  for (let step = 1; step <= 5; step++) await touch('touchMove', [600 - 10 * step, 400], [700 + 10 * step, 400]);
  await touch('touchEnd');
  await expect.poll(readZoom).toBe(2 * zoom);

  await drag([500, 500], [560, 530]);
  await expect.poll(() => readNames(page)).toEqual(['anno-pen']);
});
