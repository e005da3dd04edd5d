import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { CafmHost } from '~/cafm-viewer/host/CafmHost';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { Canvases } from '~/drawing-core/view/Canvases';
import { makeRandom } from '../../src/drawing-core/samplePlan.testing.ts';
import { openApp } from '../steps/journey.ts';

declare const cafm: CafmHost;
declare const planEngine: Engine;

type Spot = readonly [x: number, y: number];

/** The page that embeds the viewer, as a user who watches its log. */
async function openPage() {
  const { page, space, errors } = await openApp({ at: '#/gallery/section=cafm', width: 1440 });
  const lines = (start: string) =>
    page
      .getByRole('log')
      .locator('li')
      .filter({ hasText: new RegExp(`^${start}`) });

  /** Waits for what a step makes the viewer say. */
  const hears = async (start: string, step: () => Promise<unknown>): Promise<string> => {
    const before = await lines(start).count();
    await step();
    await expect.poll(() => lines(start).count()).toBeGreaterThan(before);
    return (await lines(start).first().textContent())!;
  };
  const choose = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const call = (name: string) => hears(`${name}:`, () => choose(name));
  const callWith = (name: string, ...args: unknown[]) =>
    hears(`${name}:`, async () => {
      await page.getByRole('textbox').fill(JSON.stringify(args));
      await choose('Call');
    });

  const watched = watch(page);

  /** What a page stores of the marks gives the same picture. */
  const keepsMarks = async () => {
    const drawn = await watched.getPicture();
    const records = await watched.readMarks();
    await call('ClearShapes');
    await expect.poll(async () => (await watched.getPicture()) === drawn).toBe(false);
    await page.evaluate((given) => new Promise<void>((done) => cafm.AddShapes(given).then(() => done())), records);
    await expect.poll(async () => (await watched.getPicture()) === drawn).toBe(true);
  };

  await lines('onDocumentRenderComplete').waitFor();
  return { page, space, errors, hears, choose, call, callWith, keepsMarks, ...watched };
}

/** What is on the drawing, and where on the screen. */
function watch(page: Page) {
  const settled = () =>
    page.waitForFunction(() => {
      const gesture = cafm.fenPoint('dom-canvas-ctrl') as Engine['gesture'];
      return !gesture.isWorking() && !cafm.fenPoint.isDrawing();
    });

  return {
    settled,
    getPicture: async () => {
      await settled();
      return page.evaluate(() => cafm.SaveToPng()!);
    },
    /** A place in a room, in shares of its width and height. */
    findInRoom: (id: string, across = 0.2, down = 0.3): Promise<Spot> =>
      page.evaluate(
        ([room, x, y]) => {
          const { minx, miny, w, h } = cafm.helpers.getFiguresFromObjIds([room])[0]!.getBoundingBox();
          const canvas = cafm.fenPoint('canvas') as Canvases;
          const spot = canvas.getRetransformedPoint(minx + x * w, miny + y * h);
          const { left, top } = canvas.ctx.canvas.getBoundingClientRect();
          return [left + spot.x, top + spot.y] as const;
        },
        [id, across, down] as const,
      ),
    /** The colors in a part of a room. */
    readColors: async (id: string, from = 0.1, to = 0.9): Promise<string[]> => {
      await settled();
      return page.evaluate(
        ([room, start, end]) => {
          const { minx, miny, w, h } = cafm.helpers.getFiguresFromObjIds([room])[0]!.getBoundingBox();
          const canvas = cafm.fenPoint('canvas') as Canvases;
          const { x, y } = canvas.getRetransformedPoint(minx + start * w, miny + 0.1 * h);
          const corner = canvas.getRetransformedPoint(minx + end * w, miny + 0.9 * h);
          const { data } = canvas.ctx.getImageData(x, y, corner.x - x, corner.y - y);
          const colors = new Set<string>();
          for (let at = 0; at < data.length; at += 4) colors.add(data.subarray(at, at + 3).join());
          return [...colors];
        },
        [id, from, to] as const,
      );
    },
    readMarks: () => page.evaluate(() => cafm.GetAllShapes()),
    /** A place on a mark, in shares of its size before it is turned, or so many pixels above it. */
    findOnMark: (kind: string, across = 0.5, down = 0.5, above = 0): Promise<Spot> =>
      page.evaluate(
        ([id, x, y, up]) => {
          const mark = cafm.fenPoint.getElementById(id)!;
          const { minx, miny, w, h } = mark.getScreenBounds();
          const [dx, dy, angle] = [(x - 0.5) * w, (y - 0.5) * h - up, mark.rotationAngle()];
          const { left, top } = (cafm.fenPoint('canvas') as Canvases).ctx.canvas.getBoundingClientRect();
          return [
            left + minx + w / 2 + dx * Math.cos(angle) + dy * Math.sin(angle),
            top + miny + h / 2 - dx * Math.sin(angle) + dy * Math.cos(angle),
          ] as const;
        },
        [`mark-${kind}`, across, down, above] as const,
      ),
  };
}

async function drag(page: Page, from: Spot, to: Spot): Promise<void> {
  await page.mouse.move(...from);
  await page.mouse.down();
  await page.mouse.move(...to, { steps: 3 });
  await page.mouse.up();
}

const [PAPER, PLAIN, NEAR] = ['225,245,254', '255,183,77', '255,0,255'];

/** Slanted lines are thinner than a pixel, so their own color is nowhere pure. */
function isBlue(color: string): boolean {
  const [red, , blue] = color.split(',').map(Number);
  return blue! - red! > 60;
}

test('a page that embeds the viewer loads parts of a drawing, and colors, hatches and labels its rooms', async () => {
  const viewer = await openPage();
  const { page, errors, hears, choose, call, callWith, getPicture, findInRoom, readColors, settled } = viewer;
  const whole = await getPicture();
  for (const [take, bring] of [
    ['UnLoadLayers', 'LoadLayers'],
    ['UnLoadAllLayers', 'LoadAllLayers'],
    ['UnLoadAllObjects', 'LoadAllObjects'],
  ] as const) {
    await expect.poll(() => call(take)).toContain('done');
    await expect.poll(async () => (await getPicture()) === whole).toBe(false);
    await expect.poll(() => call(bring)).toContain('done');
    expect((await getPicture()) === whole, bring).toBe(true);
  }

  await choose('Select');
  const [x, y] = await findInRoom('room-103');
  await expect.poll(() => hears('OnOver', () => page.mouse.move(x, y))).toBe('OnOver("room-103")');
  expect(await hears('OnSelect', () => page.mouse.click(x, y))).toBe('OnSelect(["room-103"])');
  await expect.poll(() => call('GetSelected')).toContain('["room-103"]');
  await call('ClearSelection');

  await expect.poll(() => call('ThemeObjects')).toContain('done');
  for (let room = 101; room <= 117; room++) {
    const colors = await readColors(`room-${room}`);
    expect([colors.includes(PAPER), colors.some(isBlue)], `room ${room}`).toEqual([true, true]);
  }
  await call('ThemeObjectsProportional');
  await expect.poll(() => readColors('room-101', 0.1, 0.25)).not.toContain(PLAIN);
  await expect.poll(() => readColors('room-101', 0.35, 0.9)).toContain(PLAIN);

  await call('UpdateLabels');
  await expect.poll(() => readColors('room-102')).not.toContain(NEAR);
  await call('ZoomObjects');
  await expect.poll(() => readColors('room-102')).toContain(NEAR);
  await call('ZoomExtents');

  await choose('DrawBox');
  await hears('onShapeCreate', async () => drag(page, await findInRoom('room-102'), await findInRoom('room-104')));
  await choose('Pan');
  const random = makeRandom(17);
  const anywhere = (): Spot => [300 + Math.floor(random() * 500), 250 + Math.floor(random() * 400)];
  for (let step = 0; step < 20; step++) {
    await drag(page, anywhere(), anywhere());
    if (step % 4 === 0) await page.mouse.wheel(0, random() < 0.6 ? -100 : 100);
    if (step % 3 === 0) await settled();
  }
  const shown = await getPicture();
  await page.evaluate(() => new Promise<void>((resolve) => cafm.fenPoint.redraw(resolve)));
  await expect.poll(async () => shown === (await getPicture())).toBe(true);

  await expect.poll(() => hears('onBatchExecutionComplete', () => choose('ExecuteBatch'))).toContain('"success"');
  const unknown = JSON.stringify([{ method: 'ZoomExtents' }, { method: 'Demolish' }]);
  await expect
    .poll(() => hears('onBatchExecutionComplete', () => callWith('ExecuteBatch', unknown)))
    .toContain('"error"');
  expect(errors).toEqual([expect.stringContaining('Demolish')]);
});

test('marks are drawn with each tool, and come back from their records as the same picture', async () => {
  const { page, errors, hears, choose, call, keepsMarks, findInRoom, readMarks, settled } = await openPage();
  const tools = ['Arrow', 'Box', 'Circle', 'Cloud', 'Cross', 'Line', 'Pen'];
  for (const [index, tool] of tools.entries()) {
    await choose(`Draw${tool}`);
    const room = `room-${101 + index}`;
    await hears('onShapeCreate', async () => drag(page, await findInRoom(room), await findInRoom(room, 0.7, 0.6)));
  }
  await choose('DrawImage');
  await hears('onShapeCreate', async () => {
    // The picture under the pointer may still load.
    await page.mouse.move(...(await findInRoom('room-108')));
    await expect
      .poll(async () => {
        await page.mouse.click(...(await findInRoom('room-108')));
        return (await readMarks()).length;
      })
      .toBeGreaterThan(tools.length);
  });
  await choose('DrawText');
  await page.mouse.click(...(await findInRoom('room-109', 0.1)));
  await page.keyboard.type('Leak');
  await hears('onShapeCreate', () => page.keyboard.press('Enter'));

  await choose('DrawPolygon');
  const [x, y] = await findInRoom('room-113');
  await page.mouse.click(x, y);
  await page.keyboard.down('Shift');
  await page.mouse.click(x + 80, y + 6);
  await page.keyboard.up('Shift');
  await hears('onShapeCreate', () => page.mouse.dblclick(x + 40, y + 60));
  await page.mouse.click(x + 100, y + 60);
  await page.mouse.click(x + 150, y + 90);
  await hears('onShapeCreate', () => page.keyboard.press('Escape'));

  await choose('Pan');
  await page.mouse.move(1300, 20);
  const marks = await readMarks();
  const polygons = marks.filter(({ name }) => name === 'anno-polygon').map(({ points }) => points.length);
  expect([marks.length, polygons]).toEqual([11, [3, 4]]);
  await keepsMarks();

  await call('ShowZoomPanel');
  const readZoom = () => page.evaluate(() => cafm.fenPoint.zoom());
  const [before, knob] = [await readZoom(), (await page.locator('.zoom-toolbox-drag').boundingBox())!];
  const middle = [knob.x + knob.width / 2, knob.y + knob.height / 2] as const;
  await drag(page, middle, [middle[0], middle[1] - 5]);
  await settled();
  await expect.poll(() => readZoom()).toBeGreaterThan(before);
  await call('ZoomExtents');
  await choose('ZoomWindow');
  await drag(page, await findInRoom('room-101', 0, 0), await findInRoom('room-101', 1, 1));
  await expect.poll(readZoom).toBeGreaterThan(2 * before);
  expect(errors).toEqual([]);
});

test('marks are moved, resized and turned by hand, and stay so', async () => {
  const { page, errors, hears, choose, call, keepsMarks, findOnMark, readMarks } = await openPage();
  await call('AddShapes');
  await choose('LabelEdit');
  for (const kind of ['box', 'circle', 'polygon', 'text', 'image']) {
    const [[x, y], middle] = [await findOnMark(kind, 0.67, 0.33), await findOnMark(kind)];
    await drag(page, [x, y], [x + 30, y + 60]);
    const [left, top] = await findOnMark(kind);
    expect([left - middle[0], top - middle[1]], kind).toEqual([expect.closeTo(30, 0), expect.closeTo(60, 0)]);
  }
  for (const kind of ['box', 'circle']) {
    await page.mouse.click(...(await findOnMark(kind)));
    const [corner, end] = [await findOnMark(kind, 0, 0), await findOnMark(kind, 1, 1)];
    await drag(page, end, [end[0] + 20, end[1] + 20]);
    expect((await findOnMark(kind, 1, 1))[0] - end[0], kind).toBeCloseTo(20, 0);
    expect((await findOnMark(kind, 0, 0))[0], kind).toBeCloseTo(corner[0], 0);
  }
  for (const kind of ['text', 'image']) {
    await page.mouse.click(...(await findOnMark(kind, 0.67, 0.33)));
    const [x, y] = await findOnMark(kind);
    await drag(page, await findOnMark(kind, 0.5, 0, 50), [x - 100, y]);
    const mark = (await readMarks()).find(({ id }) => id === `mark-${kind}`);
    expect(mark, kind).toMatchObject({ angle: expect.closeTo(Math.PI / 2, 1) });
  }
  await expect.poll(() => hears('onShapeEditEnd', () => choose('Pan'))).toContain('mark-image');
  await keepsMarks();
  expect(errors).toEqual([]);
});

test('a lost drawing is a failure; the picture is printed, saved and sent; a plan beside the viewer goes on without it', async () => {
  const { page, space, errors, choose, call, hears, settled } = await openPage();
  const load = (title: string) =>
    hears('LoadDrawing:', () => page.getByLabel('Drawing', { exact: true }).selectOption(title));
  await expect.poll(() => load('A lost drawing')).toContain('failed 50');
  await expect.poll(() => load('An incomplete drawing')).toContain('failed 52');
  await expect.poll(() => load('Floor 2')).toContain('done');
  errors.length = 0;

  const [printed] = await Promise.all([page.waitForEvent('popup'), choose('PrintDrawing')]);
  await expect.poll(() => printed.locator('img').count()).toBe(1);
  await printed.close();
  await expect.poll(() => call('SaveToPng')).toContain('data:image/png;base64,');
  await expect.poll(() => call('SendPng')).toContain('done');
  expect((await fetch(`${space.url}/storage/cafm/42/7.png`)).headers.get('Content-Type')).toBe('image/png');
  await space.setFaults({ match: 'POST /cafm/pictures', status: 500 });
  await expect.poll(() => call('SendPng')).toContain('failed');
  // The browser tells of the refused request in its own time.
  await expect.poll(() => errors.splice(0).length).toBe(1);

  await page.getByLabel('A plan beside it').check();
  await page.locator('.cafm-plan[aria-busy=false]').waitFor();
  await settled();
  await choose('Stop');
  const readPlan = () => page.evaluate(() => ({ ...planEngine.api.offset(), isDrawing: planEngine.api.isDrawing() }));
  const before = await readPlan();
  await drag(page, [800, 400], [850, 430]);
  await expect
    .poll(readPlan)
    .toEqual({ x: expect.not.closeTo(before.x), y: expect.not.closeTo(before.y), isDrawing: false });
  await hears('onDocumentRenderComplete', () => choose('Start'));
  await page.getByLabel('A plan beside it').uncheck();
  await expect.poll(() => call('ZoomIn')).toContain('done');
  expect(errors).toEqual([]);
});
