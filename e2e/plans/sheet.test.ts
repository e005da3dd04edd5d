/*
 * Checks the drawing of a sheet by what is on the screen: that gestures hold the plan under the
 * pointer or fingers, and that redraws, failed downloads and quick changes of sheet end in the
 * right picture. Gesture tests find two coloured marks in a screenshot and compare them with
 * positions computed from the pointer. The others compare the canvas pixel for pixel with a
 * reference picture. Both ways need the drawing to have settled first, except where the picture is
 * checked in the middle of a gesture.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import type { Item } from '../../local/server/state/Item.ts';
import { hardSheets } from '../../local/server/sample/places.ts';
import { FIGURES_PER_CHUNK } from '../../local/sheets/packSheet.ts';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import { makeRandom } from '../../src/drawing-core/samplePlan.testing.ts';
import { openApp, type OpenOptions, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdAnswer, waitUntilQuiet } from '../steps/network.ts';
import { awaitSheet } from '../steps/planEditor.ts';
import { notice } from '../steps/projectPages.ts';

/**
 * Lives in the page, not in Node, so it can be used just inside functions that are sent to the
 * page.
 */
declare const fenPoint: PublicApi;

interface Point {
  x: number;
  y: number;
}

type Marks = Record<'magenta' | 'green', Point>;

/** The part of the window in which nothing lies over the sheet. */
const CLEAR = { x: 100, y: 100, width: 1080, height: 600 };

/** Where the plan's two marks are on the screen, by the pixels that the user sees. */
async function findMarks(page: Page): Promise<Marks> {
  const picture = (await page.screenshot({ clip: CLEAR })).toString('base64');
  const marks = await page.evaluate(async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    await image.decode();
    const ctx = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
    ctx.drawImage(image, 0, 0);
    const pixels = ctx.getImageData(0, 0, image.width, image.height).data;
    // Weaker pixels are left out, so that slight tints across the picture do not pull the centre
    // away from the mark.
    const FAINT = 30;
    // Pixels at the edge of a mark count by how much of them it covers.
    const centreOf = (getShare: (red: number, green: number, blue: number) => number) => {
      let [sum, sumX, sumY] = [0, 0, 0];
      for (let at = 0, pixel = 0; at < pixels.length; at += 4, pixel++) {
        const share = getShare(pixels[at]!, pixels[at + 1]!, pixels[at + 2]!);
        if (share < FAINT) continue;
        sum += share;
        // The half puts the weight in the middle of the pixel. In a picture 1080 wide, pixel 2165
        // is column 5 of row 2 and counts at 5.5, 2.5.
        sumX += share * ((pixel % image.width) + 0.5);
        sumY += share * (Math.floor(pixel / image.width) + 0.5);
      }
      // Without a single pixel of the colour this is 0 / 0, and the NaN then fails the comparison
      // in expectNear.
      return { x: sumX / sum, y: sumY / sum };
    };
    // White and grey give 0 for both colours, and pure magenta gives 255. A magenta edge pixel
    // half covered on white, such as 255, 128, 255, gives 127 and so weighs about half.
    return {
      magenta: centreOf((red, green, blue) => Math.min(red, blue) - green),
      green: centreOf((red, green, blue) => green - Math.max(red, blue)),
    };
  }, picture);
  // Adds back the corner of the clipped area, which takes one pixel of the screenshot to be one
  // pixel of the window.
  const toWindow = ({ x, y }: Point): Point => ({ x: x + CLEAR.x, y: y + CLEAR.y });
  return { magenta: toWindow(marks.magenta), green: toWindow(marks.green) };
}

/** The drawing after a gesture replaces the moved picture by a sharp one: neither may slip. */
const settled = (page: Page) =>
  page.waitForFunction(
    () => !fenPoint.isDrawing() && !document.querySelector<HTMLElement>('.fenpoint-container-helper')!.style.transform,
  );

const expectNear = (mark: Point, { x, y }: Point) =>
  expect(Math.max(Math.abs(mark.x - x), Math.abs(mark.y - y))).toBeLessThanOrEqual(1);

const round = ({ x, y }: Point): Point => ({ x: Math.round(x), y: Math.round(y) });

/** A pointer lies on a whole pixel, a little beside the middle of its mark, and that little grows with the plan. */
const besideMark = (pointer: Point, from: Point, mark: Point, growth = 1): Point => ({
  x: pointer.x + (mark.x - from.x) * growth,
  y: pointer.y + (mark.y - from.y) * growth,
});

const addressOf = ({ id, ancestry }: Item) => `#/editor/pl=${/([^/]+):PLAN$/.exec(ancestry!)![1]}/st=${id}`;

/**
 * The options come last, so a test can replace the user or the address as well as add a touch
 * screen or a space of its own.
 */
async function openSheet(sheet: Item, options?: OpenOptions): Promise<Page> {
  const { page } = await openApp({ as: 'orlova', at: addressOf(sheet), ...options });
  await awaitSheet(page);
  return page;
}

/** The sheet as the user sees it, without what the pointer hovers. */
async function takePicture(page: Page): Promise<string> {
  // Parks the pointer above the clear part of the window, so that no highlight under it gets into
  // the picture. Equal data URLs then mean equal pixels.
  await page.mouse.move(600, 10);
  await settled(page);
  return page.locator('.fenpoint-canvas').evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());
}

const readZoom = (page: Page) => page.evaluate(() => fenPoint.zoom());

test('the mouse holds the plan where it took it, and the wheel zooms about it', async () => {
  const page = await openSheet(hardSheets.rooms300);
  const { magenta } = await findMarks(page);
  const from = round(magenta);
  const to = { x: from.x + 150, y: from.y + 60 };

  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move(to.x, to.y, { steps: 5 });
  // The same place is expected twice: while the button is down, when the old picture is merely
  // shifted, and after the sharp drawing has replaced it.
  const moved = besideMark(to, from, magenta);
  expectNear((await findMarks(page)).magenta, moved);
  await page.mouse.up();
  await settled(page);
  expectNear((await findMarks(page)).magenta, moved);

  const zoom = await readZoom(page);
  for (let notch = 0; notch < 5; notch++) await page.mouse.wheel(0, -100);
  const inHand = await findMarks(page);
  // The gap between pointer and mark grows by the ratio of the zooms. With the pointer at 300 and
  // the mark at 300.4, a doubled zoom puts the mark 0.8 beside the pointer.
  const zoomed = besideMark(to, from, magenta, (await readZoom(page)) / zoom);
  expectNear(inHand.magenta, zoomed);
  await settled(page);
  expectNear((await findMarks(page)).magenta, zoomed);
});

test('two fingers hold the two points that they touch', async () => {
  const page = await openSheet(hardSheets.rooms300, { touch: true });
  const browser = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints.map((point, id) => ({ ...point, id })) });
  const marks = await findMarks(page);
  const [left, right] = [round(marks.magenta), round(marks.green)];

  // The fingers land one after the other, and each event lists every finger that is on the screen
  // by then, not just the new one.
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
  // By step 8 the left finger has gone 120 to the left and the right one 200 to the right. Marks
  // 400 apart would now be 720 apart, a growth of 1.8. Both fingers go down by the same 80, so the
  // spread is in x alone.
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
  const page = await openSheet(hardSheets.rooms1000);
  const whole = await takePicture(page);
  // The fixed seed repeats the same gestures in each run, so a failure can be played again.
  const random = makeRandom(2024);
  const anywhere = () => [400 + Math.floor(random() * 400), 250 + Math.floor(random() * 300)] as const;
  // The next gesture begins in the middle of a drawing that every third one asks for.
  for (let step = 0; step < 20; step++) {
    await page.mouse.move(...anywhere());
    if (step % 3 === 0) await page.evaluate(() => fenPoint.redraw());
    // Steps 0, 4, 8, 12 and 16 turn the wheel and the other fifteen pan. The drawing is awaited
    // just after steps 1, 5, 9, 13 and 17, so the rest run into unfinished work.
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
  await page.evaluate(() => new Promise<void>((resolve) => fenPoint.redraw(resolve)));
  expect(shown === (await takePicture(page)), 'the same pixels').toBe(true);
  // Guards the comparison above: had the gestures done nothing, it would pass without proving
  // anything.
  expect(shown === whole, 'the view has not moved').toBe(false);

  await page.evaluate(() => void fenPoint.fitToScreen());
  expect(whole === (await takePicture(page)), 'the whole plan again').toBe(true);
});

test('broken figures, a missing picture and an error page that passes leave the sheet as it should be', async () => {
  const { damaged } = hardSheets;
  // A space of its own, where the sheet points to the repaired files, supplies the picture that
  // the damaged sheet has to match.
  const repaired = new Space();
  const patch = [{ op: 'replace', path: '/urlConverted', value: 'sheets/offices-repaired' }];
  await (await connect(repaired.url, 'admin')).send('PATCH', '/nrs/sheet', { ids: [damaged.id], patch });
  const sound = await takePicture(await openSheet(damaged, { space: repaired }));

  const space = new Space();
  const busy = { status: 503, body: { error: 'busy' } };
  // Just the first request for this chunk fails, so a second attempt can still make the sheet
  // complete.
  await space.setFaults({ match: '/storage/sheets/damaged*/html5/drawing-0.json', nth: 1, ...busy });
  const { page, errors } = await openApp({ as: 'orlova', space, at: addressOf(damaged) });
  await awaitSheet(page);
  expect(sound === (await takePicture(page)), 'the same pixels').toBe(true);
  for (const told of ['status 503', 'a figure is broken', 'missing.png']) expect(errors.join()).toContain(told);
});

test('a sheet opens without the chunks that are error pages, says so, and is whole at the next try', async () => {
  const countFigures = (page: Page) => page.evaluate(() => fenPoint.elements().length);
  const sound = await openSheet(hardSheets.rooms300);
  const space = new Space();
  // One chunk fails with an honest 503, the other arrives as a web page with status 200, so the
  // status alone cannot tell that it is bad.
  await space.setFaults(
    { match: '/storage/sheets/*/html5/drawing-0.json', status: 200, body: '<html>Hotel wifi</html>' },
    { match: '/storage/sheets/*/html5/drawing-1.json', status: 503, body: [] },
  );
  const { page, errors } = await openApp({ as: 'orlova', space, at: addressOf(hardSheets.rooms300) });
  await notice(page, 'Part of the sheet could not be loaded').waitFor();
  await awaitSheet(page);
  expect((await countFigures(sound)) - (await countFigures(page))).toBe(2 * FIGURES_PER_CHUNK);
  for (const slot of [0, 1]) expect(errors.join()).toContain(`chunk "drawing-${slot}.json" is not exist`);
  const asked = await space.requests(`GET /storage/${String(hardSheets.rooms300.urlConverted)}/html5/drawing-1.json`);
  // One request and two more attempts, after which the chunk is given up.
  expect(asked).toHaveLength(3);

  await space.clearFaults();
  await page.reload();
  await awaitSheet(page);
  expect((await takePicture(sound)) === (await takePicture(page)), 'the same pixels').toBe(true);
});

test('who leaves a sheet while it loads gets the one he chose last', async () => {
  const page = await openSheet(hardSheets.rooms300);
  const first = await takePicture(page);
  const late = await holdAnswer(page, /rooms-1000.*html5/);
  await goTo(page, addressOf(hardSheets.rooms1000));
  // The large sheet must have asked for a file before the user leaves it, or there would be no
  // late answer to test.
  await expect.poll(() => late.count).toBe(1);
  await goTo(page, addressOf(hardSheets.rooms300));
  await awaitSheet(page);
  late.release();
  // The late answer gets time to arrive and do its harm before the picture is compared.
  await waitUntilQuiet(page);
  expect(first === (await takePicture(page)), 'the same pixels').toBe(true);
});
