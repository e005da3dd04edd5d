import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Engine } from '~/drawing-core/engine/Engine';
import { FIGURES_PER_CHUNK } from '../local/sheets/packSheet.ts';
import { makeRandom } from '../src/drawing-core/samplePlan.testing.ts';
import { openApp, type OpenOptions, Space } from './journey.ts';

declare const galleryEngine: Engine;

interface Point {
  x: number;
  y: number;
}

type Marks = Record<'magenta' | 'green', Point>;

/** Where the plan's two marks are on the screen, by the pixels that the user sees. */
async function findMarks(page: Page): Promise<Marks> {
  const picture = (await page.screenshot()).toString('base64');
  return page.evaluate(async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    await image.decode();
    const ctx = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
    ctx.drawImage(image, 0, 0);
    const pixels = ctx.getImageData(0, 0, image.width, image.height).data;
    const FAINT = 30;
    // Pixels at the edge of a mark count by how much of them it covers.
    const centreOf = (getShare: (red: number, green: number, blue: number) => number) => {
      let [sum, sumX, sumY] = [0, 0, 0];
      for (let at = 0, pixel = 0; at < pixels.length; at += 4, pixel++) {
        const share = getShare(pixels[at]!, pixels[at + 1]!, pixels[at + 2]!);
        if (share < FAINT) continue;
        sum += share;
        sumX += share * ((pixel % image.width) + 0.5);
        sumY += share * (Math.floor(pixel / image.width) + 0.5);
      }
      return { x: sumX / sum, y: sumY / sum };
    };
    return {
      magenta: centreOf((red, green, blue) => Math.min(red, blue) - green),
      green: centreOf((red, green, blue) => green - Math.max(red, blue)),
    };
  }, picture);
}

/** The drawing after a gesture replaces the moved picture by a sharp one: neither may slip. */
const settled = (page: Page) =>
  page.waitForFunction(() => !galleryEngine.gesture.isWorking() && !galleryEngine.api.isDrawing());

const expectNear = (mark: Point, { x, y }: Point) =>
  expect(Math.max(Math.abs(mark.x - x), Math.abs(mark.y - y))).toBeLessThanOrEqual(1);

const round = ({ x, y }: Point): Point => ({ x: Math.round(x), y: Math.round(y) });

/** A pointer lies on a whole pixel, a little beside the middle of its mark, and that little grows with the plan. */
const besideMark = (pointer: Point, from: Point, mark: Point, growth = 1): Point => ({
  x: pointer.x + (mark.x - from.x) * growth,
  y: pointer.y + (mark.y - from.y) * growth,
});

const addressOf = (folder: string) => `#/gallery/section=sheet/folder=${folder}`;
const opened = (page: Page) => page.locator('.sheet-time').waitFor();

async function openPlan(folder: string, options?: OpenOptions): Promise<Page> {
  const { page } = await openApp({ at: addressOf(folder), ...options });
  await opened(page);
  return page;
}

/** The plan as the user sees it, without what the pointer hovers. */
async function takePicture(page: Page): Promise<string> {
  await page.mouse.move(600, 10);
  await settled(page);
  return (await page.locator('.sheet-host').screenshot()).toString('base64');
}

const readZoom = async (page: Page) => parseInt((await page.textContent('header output'))!, 10);

test('the mouse holds the plan where it took it, and the wheel zooms about it', async () => {
  const page = await openPlan('rooms-300');
  const { magenta } = await findMarks(page);
  const from = round(magenta);
  const to = { x: from.x + 150, y: from.y + 60 };

  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move(to.x, to.y, { steps: 5 });
  const moved = besideMark(to, from, magenta);
  expectNear((await findMarks(page)).magenta, moved);
  await page.mouse.up();
  await settled(page);
  expectNear((await findMarks(page)).magenta, moved);

  const zoom = await readZoom(page);
  for (let notch = 0; notch < 5; notch++) await page.mouse.wheel(0, -100);
  const inHand = await findMarks(page);
  const zoomed = besideMark(to, from, magenta, (await readZoom(page)) / zoom);
  expectNear(inHand.magenta, zoomed);
  await settled(page);
  expectNear((await findMarks(page)).magenta, zoomed);
});

test('two fingers hold the two points that they touch', async () => {
  const page = await openPlan('rooms-300', { touch: true });
  const browser = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints.map((point, id) => ({ ...point, id })) });
  const marks = await findMarks(page);
  const [left, right] = [round(marks.magenta), round(marks.green)];

  await touch('touchStart', left);
  await touch('touchStart', left, right);
  let fingers: [Point, Point] = [left, right];
  for (let step = 1; step <= 8; step++) {
    fingers = [
      { x: left.x - 15 * step, y: left.y + 10 * step },
      { x: right.x + 25 * step, y: right.y + 10 * step },
    ];
    await touch('touchMove', ...fingers);
  }
  const growth = (fingers[1].x - fingers[0].x) / (right.x - left.x);
  const expectHeld = async () => {
    const { magenta, green } = await findMarks(page);
    expectNear(magenta, besideMark(fingers[0], left, marks.magenta, growth));
    expectNear(green, besideMark(fingers[1], right, marks.green, growth));
  };
  await expectHeld();
  await touch('touchEnd');
  await settled(page);
  await expectHeld();
});

test('after twenty pans and zooms of a large sheet the screen shows what a new drawing shows', async () => {
  const page = await openPlan('rooms-1000');
  const whole = await takePicture(page);
  const random = makeRandom(2024);
  const anywhere = () => [400 + Math.floor(random() * 400), 250 + Math.floor(random() * 300)] as const;
  // The next gesture begins in the middle of a drawing that every third one asks for.
  for (let step = 0; step < 20; step++) {
    await page.mouse.move(...anywhere());
    if (step % 3 === 0) await page.evaluate(() => galleryEngine.api.redraw());
    if (step % 4 === 0) {
      await page.mouse.wheel(0, random() < 0.75 ? -100 : 100);
      continue;
    }
    await page.mouse.down();
    await page.mouse.move(...anywhere(), { steps: 2 });
    await page.mouse.up();
    if (step % 4 === 1) await settled(page);
  }
  const shown = await takePicture(page);
  await page.evaluate(() => new Promise<void>((resolve) => galleryEngine.api.redraw(resolve)));
  expect(shown === (await takePicture(page)), 'the same pixels').toBe(true);
  expect(shown === whole, 'the view has not moved').toBe(false);

  await page.getByRole('button', { name: 'Whole plan' }).click();
  expect(whole === (await takePicture(page)), 'the whole plan again').toBe(true);
});

test('broken figures, a missing picture and an error page that passes leave the sheet as it should be', async () => {
  const sound = await takePicture(await openPlan('offices'));
  const space = new Space();
  await space.setFaults({
    match: '/storage/sheets/damaged/html5/drawing-0.json',
    nth: 1,
    status: 503,
    body: { error: 'busy' },
  });
  const { page, errors } = await openApp({ space, at: addressOf('damaged') });
  await opened(page);
  expect(sound === (await takePicture(page)), 'the same pixels').toBe(true);
  for (const told of ['status 503', 'a figure is broken', 'missing.png']) expect(errors.join()).toContain(told);
});

test('a sheet opens without the chunks that are error pages, says so, and is whole at the next try', async () => {
  const countFigures = (page: Page) => page.evaluate(() => galleryEngine.elements.getElementsLen());
  const sound = await openPlan('rooms-300');
  const space = new Space();
  await space.setFaults(
    { match: '/storage/sheets/*/html5/drawing-0.json', status: 200, body: '<html>Hotel wifi</html>' },
    { match: '/storage/sheets/*/html5/drawing-1.json', status: 503, body: [] },
  );
  const { page, errors } = await openApp({ space, at: addressOf('rooms-300') });
  await opened(page);
  const warning = page.getByRole('alert').filter({ hasText: 'Part of the sheet is missing' });
  await warning.waitFor();
  await expect.poll(async () => (await countFigures(sound)) - (await countFigures(page))).toBe(2 * FIGURES_PER_CHUNK);
  for (const slot of [0, 1]) expect(errors.join()).toContain(`chunk "drawing-${slot}.json" is not exist`);
  await expect.poll(() => space.requests('GET /storage/sheets/rooms-300/html5/drawing-1.json')).toHaveLength(3);

  await space.clearFaults();
  await warning.getByRole('button', { name: 'Try again' }).click();
  await warning.waitFor({ state: 'detached' });
  await opened(page);
  expect((await takePicture(sound)) === (await takePicture(page)), 'the same pixels').toBe(true);
});

test('a sheet of which no chunk comes says so, and opens at the next try', async () => {
  const space = new Space();
  await space.setFaults({ match: '/storage/sheets/*/html5/*', status: 200, body: '<html>Hotel wifi</html>' });
  const { page } = await openApp({ space, at: addressOf('offices') });
  await page.getByText('The sheet could not be loaded').waitFor();
  await space.clearFaults();
  await page.getByRole('button', { name: 'Try again' }).click();
  await opened(page);
});

test('who leaves a sheet while it loads gets the one he chose last', async () => {
  const facade = await takePicture(await openPlan('facade'));
  const space = new Space();
  await space.setFaults({ match: '/storage/sheets/slab/html5/*', delay: 500 });
  const { page } = await openApp({ space, at: addressOf('rooms-300') });
  const choose = (folder: string) => page.getByRole('combobox', { name: 'Sheet' }).selectOption(folder);
  await choose('slab');
  await expect.poll(() => space.requests('GET /storage/sheets/slab/html5')).not.toEqual([]);
  await choose('facade');
  await opened(page);
  // Time for the late answer to do harm.
  await page.waitForTimeout(700);
  expect(facade === (await takePicture(page)), 'the same pixels').toBe(true);
});
