import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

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
const settled = (page: Page) => page.waitForTimeout(1200);

const expectNear = (mark: Point, { x, y }: Point) =>
  expect(Math.max(Math.abs(mark.x - x), Math.abs(mark.y - y))).toBeLessThanOrEqual(1);

const round = ({ x, y }: Point): Point => ({ x: Math.round(x), y: Math.round(y) });

/** A pointer lies on a whole pixel, a little beside the middle of its mark, and that little grows with the plan. */
const besideMark = (pointer: Point, from: Point, mark: Point, growth = 1): Point => ({
  x: pointer.x + (mark.x - from.x) * growth,
  y: pointer.y + (mark.y - from.y) * growth,
});

async function openPlan(options: { touch?: boolean } = {}): Promise<Page> {
  const { page } = await openApp({ at: '#gallery/sheet', ...options });
  await page.waitForFunction(() => document.querySelector('.sheet-time')?.textContent);
  return page;
}

const readZoom = async (page: Page) => parseInt((await page.textContent('output'))!, 10);

test('the mouse holds the plan where it took it, and the wheel zooms about it', async () => {
  const page = await openPlan();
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
  const page = await openPlan({ touch: true });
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
