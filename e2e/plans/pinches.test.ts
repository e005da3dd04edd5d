import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { sheets } from '../../local/server/sample/places.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import { makeRandom } from '../../src/drawing-core/samplePlan.testing.ts';
import { openApp, Space } from '../steps/journey.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { awaitSheet, drag, locate, type Spot } from '../steps/planEditor.ts';

declare const fenPoint: PublicApi;

const PINS = 150;
const PINCHES = 30;

test('on a plan full of pins two fingers always zoom, and one opens a card and its task', async () => {
  const space = new Space();
  const { typicalFloor } = sheets;
  const ancestry = entityPath(typicalFloor);
  const random = makeRandom(7);
  const anywhere = (): Spot => [600 + 1900 * random(), 400 + 1000 * random()];
  const spots = Array.from({ length: PINS }, anywhere);
  const orlova = await connect(space.url, 'orlova');
  const addPin = ([x, y]: Spot, pin: number) =>
    orlova.send('POST', '/nrs/task', { title: `Скол ${pin}`, ancestry, points: [{ x, y }] });
  await Promise.all(spots.map(addPin));
  const at = `#/editor/pl=${/([^/:]+):PLAN$/.exec(typicalFloor.ancestry!)![1]}/st=${typicalFloor.id}`;
  const { page } = await openApp({ as: 'orlova', space, at, phone: true });
  await awaitSheet(page);

  const browser = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: Spot[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: at.map(([x, y], id) => ({ x, y, id })) });
  const card = page.locator('.sheet-tip:visible');
  const failed: string[] = [];
  for (let pinch = 0; pinch < PINCHES; pinch++) {
    await page.evaluate(() => void fenPoint.fitToScreen());
    await page.waitForFunction(() => !fenPoint.isDrawing());
    const zoom = await page.evaluate(() => fenPoint.zoom());
    const [x, y] = await locate(page, anywhere());
    await touch('touchStart', [x, y]);
    for (let step = 0; step < 4; step++) {
      await touch(step ? 'touchMove' : 'touchStart', [x, y], [x + 20, y + 40 + 20 * step]);
    }
    await touch('touchEnd');
    const grown = (await page.evaluate(() => fenPoint.zoom())) > zoom;
    if (!grown || (await card.count())) failed.push(`${pinch}: ${grown ? 'a card' : 'no zoom'}`);
  }
  expect(failed).toEqual([]);

  await page.evaluate(() => void fenPoint.fitToScreen());
  await rest(page);
  await drag(page, spots.at(-1)!);
  await tap(card.locator('.do-open-task'));
  await page
    .getByRole('dialog')
    .getByText(/Скол \d/)
    .first()
    .waitFor();
});
