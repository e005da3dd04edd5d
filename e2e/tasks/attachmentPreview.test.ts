import { Buffer } from 'node:buffer';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { addLargePhoto } from '../steps/addLargePhoto.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { openApp } from '../steps/journey.ts';
import { holdBack, pause } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { addressOf, answer } from '../steps/projectPages.ts';
import { goTo } from '../steps/loginPage.ts';

const POPUP = '.page-attachment-preview';
const ISSUES = addressOf('project-remarks', projects.house1);

async function openPhoto(page: Page, name: string): Promise<void> {
  await page.getByRole('dialog').getByText(name).click();
  await page.locator(`${POPUP} .canvas-container img`).waitFor();
  await rest(page);
}

async function drawLine(page: Page, [x, y]: readonly [x: number, y: number]): Promise<void> {
  await page.locator(`${POPUP} #line`).click();
  await page.mouse.move(x - 90, y);
  await page.mouse.down();
  await page.mouse.move(x + 90, y, { steps: 5 });
  await page.mouse.up();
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
  await drawLine(page, middle);

  // A step back ends the drawing only, and asks first.
  const refused = page.waitForEvent('dialog');
  await page.goBack();
  await (await refused).dismiss();
  await rest(page);
  await expect.poll(() => page.locator(`${POPUP} #line.active`).count()).toBe(1);
  const canLeave = () => page.evaluate(() => dispatchEvent(new Event('beforeunload', { cancelable: true })));
  expect(await canLeave()).toBe(false);
  let question = answer(page);
  await page.goBack();
  await question;
  await page.locator(`${POPUP} .btn-edit-attachment`).waitFor();

  await tap(page.locator('.btn-edit-attachment'));
  await page.locator(`${POPUP} #line`).click();
  await page.mouse.click(...middle);
  await rest(page);
  question = answer(page);
  await tap(page.locator('.btn-close-attachment'));
  expect(await question).toContain('Do you really want to exit editing mode?');
  await page.locator(POPUP).waitFor({ state: 'hidden' });
  await expect.poll(() => space.requests('PUT /nrs/attachment')).toEqual([]);

  // A server that lets no other site read its pictures refuses the first request. Such a picture cannot be marked.
  const thumbnail = await page.getByAltText('Холл-2.png').getAttribute('src');
  const address = new URL(thumbnail!.replace('-small', ''), page.url()).href;
  await page.route(address, (route) => route.abort(), { times: 1 });
  await openPhoto(page, 'Холл-2.png');
  await expect.poll(() => page.locator('.btn-edit-attachment').isVisible()).toBe(false);
  await tap(page.locator('.btn-close-attachment'));
  await page.locator(POPUP).waitFor({ state: 'hidden' });

  // Another photo, which is still loading when the user closes it, must not take the place of the next.
  const late = await holdBack(page, address);
  await page.getByRole('dialog').getByText('Холл-2.png').click();
  await expect.poll(() => late.count).toBe(1);
  await tap(page.locator('.btn-close-attachment'));
  await openPhoto(page, 'Холл-1.png');
  late.release();
  await rest(page);
  await tap(page.locator('.btn-edit-attachment'));
  await drawLine(page, middle);
  await page.locator(`${POPUP} #save`).click();
  await page.locator(POPUP).waitFor({ state: 'hidden' });
  await expect.poll(async () => (await space.requests('PUT /nrs/attachment')).length).toBe(1);
  const [request] = await space.requests('PUT /nrs/attachment');
  expect(request!.query.originalName).toEqual(['Холл-1.png']);
  const { file } = request!.body as { file: string };
  expect(Buffer.from(file.split(',')[1]!, 'base64').length).toBeGreaterThan(1000);
  await expect
    .poll(() => readPicture(page, file, width / 2, ((middle[1] - box.y) / box.height) * width * 0.75))
    .toEqual({
      width,
      color: [255, 0, 0],
    });

  // A colleague marks the photo while the user draws on it once more.
  await openPhoto(page, 'Холл-1.png');
  await tap(page.locator('.btn-edit-attachment'));
  await drawLine(page, [middle[0], middle[1] + 40]);
  const colleague = await connect(space.url, 'admin');
  const [id] = request!.query.id!;
  const name = encodeURIComponent('Холл-1.png');
  await colleague.send('PUT', `/nrs/attachment?id=${id}&originalName=${name}`, { file });
  await page.locator(`${POPUP} #save`).click();
  const ids = async () => (await space.requests('PUT /nrs/attachment')).map(({ query }) => query.id![0]);
  await expect.poll(ids).toEqual([id, id, expect.not.stringContaining(id!)]);
  await page.getByAltText('Холл-1.png').nth(1).waitFor();

  // A tap on a notice opens another page. The marks are there when the user returns to the photo.
  await openPhoto(page, 'Холл-2.png');
  await tap(page.locator('.btn-edit-attachment'));
  await drawLine(page, middle);
  await goTo(page, addressOf('project-works', projects.riverside));
  await rest(page);
  expect(await canLeave()).toBe(false);
  await goTo(page, ISSUES);
  await page.getByText('Трещина в штукатурке').first().click();
  await page.getByRole('tab', { name: 'Files' }).click();
  await openPhoto(page, 'Холл-2.png');
  await expect.poll(() => page.locator(`${POPUP} #save`).getAttribute('aria-disabled')).toBe('false');
  question = answer(page);
  await tap(page.locator('.btn-close-attachment'));
  await question;
  await page.locator(POPUP).waitFor({ state: 'hidden' });
  expect(await canLeave()).toBe(true);

  // After a reload of the page, the rights come later than the photo.
  await openPhoto(page, 'Холл-2.png');
  const rights = await holdBack(page, /\/nrs\/permission/);
  await page.reload();
  await picture.waitFor();
  rights.release();
  await page.locator(`${POPUP} .btn-edit-attachment`).waitFor();
});

test('a photo in a format that the browser does not know is opened by another program', async () => {
  const { page, space } = await openApp({ as: 'orlova' });
  const user = await connect(space.url, 'orlova');
  const task = idOf('task 0');
  const file = `data:image/jpeg;base64,${Buffer.from('ftypheic').toString('base64')}`;
  await user.send('PUT', `/nrs/attachment?originalName=IMG_1.jpg&parentId=${task}&parentType=task`, { file });
  await goTo(page, `#/edit-task/task-id=${task}`);
  await openTaskTab(page, 'Files');
  await page.getByRole('dialog').getByText('IMG_1.jpg').click();
  const opened = page.context().waitForEvent('page');
  await tap(page.locator(POPUP).getByRole('button', { name: 'IMG_1.jpg' }));
  await opened;
});

const STEP_MS = 100;
/** The phone first downloads everything. */
const SLOW = { timeout: 240_000 };

type Spot = readonly [x: number, y: number];

/**
 * Moves fingers from spot to spot, each along a path of its own, and stops before they leave: after a throw, Chromium
 * takes the next tap for the end of the fling.
 */
async function touch(page: Page, ...fingers: (readonly Spot[])[]): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const steps = fingers[0]!.map((_, step) => fingers.map((path, id) => ({ id, x: path[step]![0], y: path[step]![1] })));
  for (const [step, touchPoints] of steps.entries()) {
    await session.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints });
    await pause(page, STEP_MS);
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await rest(page);
}

test(
  'marks drawn with fingers on a large photo, without a network, reach the server after a restart',
  SLOW,
  async () => {
    const { page, space } = await openApp({ as: 'orlova', phone: true });
    const user = await connect(space.url, 'orlova');
    const id = await addLargePhoto(page, space.url, user.token, idOf('task 0'));
    await awaitSync(page);
    await goTo(page, `#/edit-task/task-id=${idOf('task 0')}`);
    await openTaskTab(page, 'Files');
    const photo = page.getByRole('dialog').getByAltText('large.jpg');
    // From then on it is the phone's own copy.
    await expect.poll(() => photo.getAttribute('src')).toMatch(/^blob:/);
    await setFlightMode(page, true);
    // Its bar moves the photo down.
    await page.getByText('No network connection').waitFor();
    await rest(page);
    await photo.tap();
    const picture = page.locator(`${POPUP} .canvas-container img`);
    await picture.waitFor();
    await rest(page);
    await tap(page.locator('.btn-edit-attachment'));
    await page.locator(`${POPUP} #hand.active`).waitFor();
    const whole = (await picture.boundingBox())!;
    const [x, y] = [whole.x + whole.width / 2, whole.y + whole.height / 2];
    const away = (distance: number): Spot => [x + distance, y];
    await touch(page, [away(-20), away(-20), away(-60)], [away(20), away(20), away(60)]);
    const box = (await picture.boundingBox())!;
    expect(box.width / whole.width).toBeCloseTo(3, 1);
    const at = (left: number, top: number) => [
      Math.round(((left - box.x) / box.width) * 4000),
      Math.round(((top - box.y) / box.height) * 3000),
    ];

    const use = (name: string) => tap(page.locator(`${POPUP} #${name}`));
    await use('weight-picker');
    await page.getByRole('button', { name: 'Thick line' }).tap();
    await use('line');
    await touch(page, [[x - 100, y], away(0), away(100)]);
    await use('color-picker');
    const colors = (await page.locator(`${POPUP} .choose-color`).boundingBox())!;
    await page.touchscreen.tap(colors.x + 5, colors.y + colors.height - 1);
    await use('rect');
    await touch(page, [
      [x - 50, y + 20],
      [x + 50, y + 60],
    ]);
    await use('undo');
    await use('redo');
    await use('text');
    await page.touchscreen.tap(x, y - 40);
    await page.getByRole('textbox', { name: 'Enter text' }).fill('Crack');
    await page.getByRole('button', { name: 'Add', exact: true }).tap();
    await use('undo');
    await use('save');
    await page.locator(POPUP).waitFor({ state: 'hidden' });

    const copies = () =>
      page.evaluate(async () => {
        const { files } = globalThis.localPhone!;
        return (await files.list(`${files.dataFolder}Tarnell/uploads`)).map(({ name }) => name);
      });
    await expect.poll(copies).toEqual([expect.stringMatching(/\.jpg$/)]);
    // The queue waits before it sends, so the phone restarts with the picture still in it.
    await setFlightMode(page, false);
    await page.reload();
    await expect.poll(async () => (await space.requests('PUT /nrs/attachment')).length, { timeout: 90_000 }).toBe(2);
    const [stored] = await user.read<{ urlToFile: string }[]>(`/attachment?ids=${id}`);
    const read = async (spot: number[]) =>
      readPicture(page, `${space.url}/storage/${stored!.urlToFile}`, spot[0]!, spot[1]!);
    const [line, edge, clean] = [await read(at(x, y)), await read(at(x, y + 60)), await read(at(x, y + 40))];
    expect(line.width).toBe(4000);
    const isDark = ({ color }: typeof line) => color.map((value) => value < 90);
    expect([line, edge, clean].map(isDark)).toEqual([
      [false, true, true],
      [true, true, true],
      [false, false, false],
    ]);
  },
);
