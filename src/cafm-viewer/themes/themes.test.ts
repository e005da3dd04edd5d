import { expect, test } from 'vitest';
import type { Engine } from '~/drawing-core/engine/Engine';
import { makeRandom } from '~/drawing-core/samplePlan.testing';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { cafmProfile } from '../engine/cafmProfile';
import type { CafmObjectClass, CafmObjectRecord } from '../objects/CafmObjectClass';
import type { HatchRegistry } from './HatchRegistry';
import { hatches } from './hatches';
import type { ThemeOptions } from './ObjectTheme';

const COLORS: Record<string, string> = { '255,0,0': 'red', '0,128,0': 'green', '0,0,255': 'blue', '255,255,255': '' };

const room = (id: string, x: number, w: number, h = 100, type?: string): CafmObjectRecord => ({
  id,
  type,
  components: [
    { type: 'MOVE_TO', point: { x, y: 20 } },
    { type: 'LINE_TO', point: { x: x + w, y: 20 } },
    { type: 'LINE_TO', point: { x: x + w, y: 20 + h } },
    { type: 'LINE_TO', point: { x, y: 20 + h } },
  ],
});

const drawn = (engine: Engine) => new Promise<void>((resolve) => engine.drawing.draw(resolve));

/** Shows a hall that is 200 wide, and an office and a desk beside it. */
async function open(
  rooms = [room('hall', 20, 200), room('office', 240, 50), room('desk', 310, 60, 60, 'Selectable Object')],
  size = {},
): Promise<Engine> {
  const engine = startTestEngine({ profile: cafmProfile, ...size });
  engine.api.elements(rooms.map((each) => engine.parts.make('defObject', each)!));
  await drawn(engine);
  return engine;
}

const setThemes = (engine: Engine, ...themes: ThemeOptions[]) =>
  new Promise<void>((resolve) => engine.themes!.setThemeObjects(themes, resolve));

function readPixels({ canvas }: Engine): Uint32Array {
  const { width, height } = canvas.ctx.canvas;
  return new Uint32Array(canvas.ctx.getImageData(0, 0, width, height).data.buffer);
}

function colorsAt({ canvas }: Engine, y: number, ...xs: number[]): string[] {
  const read = (x: number) => canvas.ctx.getImageData(x, y, 1, 1).data.slice(0, 3).join();
  return xs.map((x) => COLORS[read(x)] ?? read(x));
}

const red = { foreground: 'red', objects: ['hall'] };
const blue = { foreground: 'blue', objects: ['hall'] };
const lines = { pattern: 'horizontal', foreground: [0, 128, 0], background: 'red', objects: ['hall'] };

test.each([
  [
    'bands lie side by side',
    [
      { ...red, percentage: 30 },
      { ...blue, percentage: 70 },
    ],
    'red red blue blue',
  ],
  [
    'a band after a hatch',
    [
      { ...lines, percentage: 30 },
      { ...blue, percentage: 70 },
    ],
    'green green blue blue',
  ],
  [
    'too large a share',
    [
      { ...red, percentage: 30 },
      { ...blue, percentage: 200 },
    ],
    'red red blue blue',
  ],
  [
    'a share of 0 fills all',
    [
      { ...red, percentage: 30 },
      { ...blue, percentage: 0 },
    ],
    'blue blue blue blue',
  ],
  ['no share replaces the others', [{ ...red, percentage: 30 }, blue], 'blue blue blue blue'],
  ['an unknown hatch', [{ ...red, pattern: 'Net' }], 'red red red red'],
])('%s', async (_, themes, colors) => {
  const engine = await open();
  await setThemes(engine, ...themes);
  expect(colorsAt(engine, 70, 22, 78, 82, 217).join(' ')).toBe(colors);
  expect(colorsAt(engine, 70, 18, 222, 260)).toEqual(['', '', '']);
});

test('themes are removed from single objects, or from all', async () => {
  const engine = await open();
  const clear = (ids?: string[]) => new Promise<void>((resolve) => engine.themes!.removeThemesByObjects(ids, resolve));
  const seen = () => colorsAt(engine, 50, 100, 260, 340);
  await setThemes(engine, { ...red, objects: ['hall', 'office', 'gone'] }, { ...blue, objects: ['hall', 'desk'] });
  expect(seen()).toEqual(['blue', 'red', 'blue']);
  await clear(['hall', 'gone']);
  expect(seen()).toEqual(['', 'red', 'blue']);
  await clear();
  expect(seen()).toEqual(['', '', '']);
});

test("an object's own color lies under the hatch until it gets another theme", async () => {
  const engine = await open();
  const hall = engine.api.getElementById('hall') as CafmObjectClass;
  const seen = () => [colorsAt(engine, 70, 100), colorsAt(engine, 72, 100)].join(' ');
  await setThemes(engine, lines);
  expect(seen()).toBe('green red');
  hall.themeBgColor([0, 0, 255]);
  await drawn(engine);
  expect(seen()).toBe('green blue');
  await setThemes(engine, lines);
  expect(seen()).toBe('green red');
});

test('every hatch goes on from tile to tile, at any place and zoom', async () => {
  const engine = await open([room('hall', -2000, 6000, 4000)], { width: 700, height: 600 });
  const random = makeRandom(7);
  const seams: string[] = [];
  for (const { name, w, h } of hatches) {
    await setThemes(engine, { pattern: name, foreground: 'red', background: 'blue', objects: ['hall'] });
    engine.zoomCtrl.centre({ x: 500 + random() * 900, y: 1000 + random() * 900 }, 0.6 + random());
    await drawn(engine);
    const pixels = readPixels(engine);
    const width = engine.canvas.ctx.canvas.width;
    // Whatever lies one tile of the hatch to the right and below must be the same.
    const step = engine.canvas.density * (w + h * width);
    if (
      pixels.some((pixel, at) => at % width < width - w * 2 && at + step < pixels.length && pixel !== pixels[at + step])
    )
      seams.push(name);
    if (new Set(pixels).size < 2) seams.push(`${name} is not shown`);
  }
  expect(seams).toEqual([]);
});

test('after any pan or zoom, themes, labels and a box under the objects look as in a full redraw', async () => {
  const engine = await open();
  await setThemes(
    engine,
    { pattern: 'netSlant', foreground: 'red', objects: ['hall'], percentage: 30 },
    { ...blue, percentage: 33 },
    { pattern: 'wave', scale: 1.5, foreground: 'green', background: 'red', objects: ['office', 'desk'] },
  );
  const Lines = [
    { Text: 'Hall', Size: 300 },
    { Text: '200 m²', Size: 200, VisibleAt: 150 },
  ];
  const points = [
    { x: 200, y: 60 },
    { x: 330, y: 90 },
  ];
  engine.api.addElement([
    { name: 'text-group', toFigId: 'hall', data: { Lines, BackOpacity: 30 } } as { name: string },
    { name: 'anno-box', points, styles: { fillStyle: 'yellow', strokeStyle: 'blue' } } as { name: string },
  ]);
  const random = makeRandom(3);
  for (let step = 0; step < 20; step++) {
    const zoom = step % 3 ? engine.scale.val : 0.5 + 3 * random();
    engine.zoomCtrl.centre({ x: 400 * random(), y: 140 * random() }, zoom);
    await drawn(engine);
    const seen = engine.api.getScreenImage();
    await new Promise<void>((resolve) => engine.drawing.redraw(resolve));
    expect(engine.api.getScreenImage() === seen).toBe(true);
  }
});

test('a selectable object is a disc, seen only when it is filled', async () => {
  const engine = await open();
  const desk = engine.api.getElementById('desk') as CafmObjectClass;
  expect([desk.getCenterPoint(), desk.getRadius()]).toEqual([{ x: 340, y: 50 }, 30]);
  expect(colorsAt(engine, 50, 312, 340)).toEqual(['', '']);
  await setThemes(engine, { ...red, objects: ['desk'] });
  expect([colorsAt(engine, 50, 312, 340), colorsAt(engine, 22, 312, 340)]).toEqual([
    ['red', 'red'],
    ['', 'red'],
  ]);
  const isHit = (x: number, y: number) =>
    desk.inSelectionArea({ ...engine.canvas.getClip(x, y, 1), isSinglePoint: true });
  expect([isHit(340, 50), isHit(313, 23)]).toEqual([true, false]);
});

test('a host adds a hatch, and makes a theme by itself', async () => {
  const engine = await open();
  const themeModule = engine.api('theme-module') as (name: string) => unknown;
  const patterns = themeModule('theme-as-method') as HatchRegistry;
  patterns.addPattern('plain', 4, 4, (ctx, scale) => ctx.fillRect(0, 0, 4 * scale, 4 * scale));
  const Theme = themeModule('theme-class') as new (options: ThemeOptions) => unknown;
  const theme = new Theme({ ...blue, pattern: 'plain' });
  expect((engine.api.getElementById('hall') as CafmObjectClass).themes()).toEqual([theme]);
  await drawn(engine);
  expect(colorsAt(engine, 70, 100)).toEqual(['blue']);
});
