import { expect, onTestFinished, test, vi } from 'vitest';
import type { Engine } from '../engine/Engine';
import { inSlices } from '../engine/inSlices';
import type { BasePartClass } from '../parts/BasePartClass';
import type { Point } from '../parts/FigureData';
import { makeRandom, samplePlan } from '../samplePlan.testing';
import { startTestEngine } from '../testEngine.testing';

const SHEET = { drawSelection: false, hover: false, layerGroup: 'drawings' };

function openSheet(engine: Engine, paths: number, texts: number): void {
  const figures = samplePlan(paths, texts, { width: 1000, height: 600 });
  const made = figures.map((figure) => engine.parts.make('font' in figure ? 'text' : 'figure', figure, SHEET)!);
  engine.elements.setElements(made);
  engine.elements.reindexPosition(made.length);
}

const redrawn = (engine: Engine) => new Promise<void>((resolve) => engine.drawing.redraw(resolve));

async function drawn(engine: Engine): Promise<void> {
  while (engine.drawing.isDrawing()) await new Promise((resolve) => setTimeout(resolve, 1));
}

function readPixels({ dom }: Engine): Uint32Array {
  const { width, height } = dom.getCanvasElement();
  return new Uint32Array(dom.getCanvasElement().getContext('2d')!.getImageData(0, 0, width, height).data.buffer);
}

function countDifferences(a: Uint32Array, b: Uint32Array): number {
  return a.reduce((count, pixel, index) => count + Number(pixel !== b[index]), 0);
}

test.each([
  [7, 1],
  [9, 1],
  [10, 2],
])(
  'after any pans and zooms, some in the middle of a drawing, the picture is that of a new one (%i, density %i)',
  async (seed, density) => {
    const screen = vi.spyOn(window, 'devicePixelRatio', 'get').mockReturnValue(density);
    onTestFinished(() => screen.mockRestore());
    const engine = startTestEngine({ width: 700, height: 500 });
    openSheet(engine, 6000, 300);
    const { drawing } = engine;
    engine.elements.add(engine.parts.make('figure', samplePlan(1, 0)[0]!, { editing: true })!);
    await engine.api.fitToScreen();

    const random = makeRandom(seed * 1_000_003);
    let interrupted = 0;
    // With this clock a slice is one step of a drawing, however fast the machine is.
    let now = 0;
    const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += 5));
    onTestFinished(() => clock.mockRestore());
    const within = (size: number) => Math.floor(random() * size);
    for (let step = 0; step < 20; step++) {
      const [x, y] = [within(700), within(500)];
      if (drawing.isDrawing()) interrupted++;
      if (random() < 0.6) {
        drawing.doMoveStart(x, y);
        drawing.doMove(x + within(300) - 150, y + within(300) - 150);
        drawing.doMoveStop();
      } else {
        drawing.doScaleStart();
        drawing.doScale(0.3 + random() * 2, x, y);
        drawing.doScaleStop();
      }
      // Waiting for other work of a few slices lets the drawing run just as many.
      if (random() < 0.5) await drawn(engine);
      else
        await inSlices(
          (function* () {
            yield* Array.from({ length: within(4) });
          })(),
        );
    }
    await drawn(engine);

    expect(interrupted).toBeGreaterThan(0);
    expect(engine.dom.getHelperElement().style.transform).toBe('');
    const shown = readPixels(engine);
    await redrawn(engine);
    expect(countDifferences(shown, readPixels(engine))).toBe(0);
    expect(new Set(shown).size).toBeGreaterThan(100);
    expect(shown).toHaveLength(700 * 500 * density ** 2);
  },
);

test.each([1, 2])(
  'the picture is the one that painting each figure on its own would give: density %i',
  async (density) => {
    const screen = vi.spyOn(window, 'devicePixelRatio', 'get').mockReturnValue(density);
    onTestFinished(() => screen.mockRestore());
    const [width, height] = [700 * density, 500 * density];
    const engine = startTestEngine({ width: 700, height: 500 });
    const { canvas, elements, scale } = engine;
    openSheet(engine, 6000, 300);
    engine.zoomCtrl.centre({ x: 512, y: 300 }, 1.3);
    await redrawn(engine);
    const plain = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    Object.assign(plain.canvas, { width, height });
    canvas.clear(plain);
    canvas.paintOn(plain, { zoom: scale.val, density, ...canvas.getOrigin() }, () => {
      for (const part of elements.getElements()) part.draw({});
    });
    const expected = plain.getImageData(0, 0, width, height).data;
    const shown = new Uint8Array(readPixels(engine).buffer);
    // Joined lines of one color are a little lighter where they cross. A missing one would differ by 150 and more.
    const difference = shown.reduce((most, value, index) => Math.max(most, Math.abs(value - expected[index]!)), 0);
    expect(difference).toBeLessThan(100);
  },
);

/** A black square of 20 units. */
function square(engine: Engine, { x, y }: Point, params = {}): BasePartClass {
  const corners = [0, 20, 20, 0].map((dx, index) => ({ x: x + dx, y: y + (index < 2 ? 0 : 20) }));
  const components = corners.map((point, index) => ({ type: index ? 'LINE_TO' : 'MOVE_TO', point }) as const);
  return engine.parts.make('figure', { components, parameters: { color: 0, filled: true } } as object, params)!;
}

const isBlackAt = (engine: Engine, x: number, y: number) => readPixels(engine)[y * engine.canvas.w + x]! === 0xff000000;

test('a figure that cannot be drawn is left out, on the sheet and above it', async () => {
  const engine = startTestEngine();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const [broken, whole, pin] = [10, 50, 90].map((x) => square(engine, { x, y: 10 }));
  const fail = () => {
    engine.canvas.buffCtx.translate(500, 500);
    throw new Error('broken');
  };
  Object.assign(broken!, { draw: fail });
  engine.elements.setElements([broken!, whole!]);
  engine.elements.add([Object.assign(square(engine, { x: 10, y: 50 }), { draw: fail }), pin!]);
  await redrawn(engine);
  await redrawn(engine);
  expect([20, 60, 100].map((x) => isBlackAt(engine, x, 20))).toEqual([false, true, true]);
  expect(error).toHaveBeenCalledTimes(2);
  error.mockRestore();
});

test('a path that begins with a line is not joined to its neighbour', async () => {
  const engine = startTestEngine();
  const path = (type: string, x: number) => {
    const components = [
      { type, point: { x, y: 10.5 } },
      { type: 'LINE_TO', point: { x: x + 20, y: 10.5 } },
    ];
    return engine.parts.make('figure', { components, parameters: { color: 0 } } as object)!;
  };
  engine.elements.setElements([path('MOVE_TO', 10), path('LINE_TO', 100)]);
  await redrawn(engine);
  expect([20, 60, 110].map((x) => isBlackAt(engine, x, 10))).toEqual([true, false, true]);
});

test('a picture cut out along a slanting edge, such as a stamp, keeps its shape', async () => {
  const engine = startTestEngine({ height: 600 });
  const source = Object.assign(document.createElement('canvas'), { width: 20, height: 20 }).getContext('2d')!;
  source.fillRect(0, 0, 20, 20);
  source.clearRect(0, 10, 1, 10);
  const image = Object.assign(new Image(), { src: source.canvas.toDataURL() });
  await image.decode();
  const bounds = { 'left-top': { x: 10, y: 400 }, 'right-bottom': { x: 110, y: 480 } };
  engine.elements.setElements([engine.parts.make('image', { bounds } as object, { image })!]);
  await redrawn(engine);
  expect([410, 470, 490].map((y) => isBlackAt(engine, 60, y))).toEqual([true, true, false]);
});

test.each<[string, (engine: Engine) => void, (engine: Engine) => void]>([
  ['a pan', ({ drawing }) => drawing.doMoveStart(0, 0), ({ drawing }) => drawing.doMoveStop()],
  ['a drawing', ({ drawing }) => drawing.redraw(), () => {}],
  ['nothing', () => {}, () => {}],
])('a figure added during %s is seen', async (_, begin, end) => {
  const engine = startTestEngine();
  openSheet(engine, 3000, 0);
  await redrawn(engine);
  begin(engine);
  engine.elements.add(square(engine, { x: 50, y: 50 }));
  end(engine);
  await drawn(engine);
  expect(isBlackAt(engine, 60, 60)).toBe(true);
});

test('a changed figure of the sheet leaves its old place', async () => {
  const engine = startTestEngine();
  const part = square(engine, { x: 10, y: 10 });
  engine.elements.setElements([part]);
  await redrawn(engine);
  part.updateFigure = () => part.propVisible(false);
  engine.api.updateElement(part.getId(), {});
  await drawn(engine);
  expect(isBlackAt(engine, 20, 20)).toBe(false);
});

test('who waits for a drawing hears nothing after a stop', async () => {
  const engine = startTestEngine();
  const done = vi.fn();
  engine.drawing.redraw(done);
  engine.stop();
  engine.start({ el: document.body.lastElementChild as HTMLElement });
  await redrawn(engine);
  expect(done).not.toHaveBeenCalled();
});

test('what is selected has a frame on a plan that is zoomed out, too', async () => {
  const engine = startTestEngine();
  const part = square(engine, { x: 0, y: 0 }, { editing: true });
  const box = { minx: 0, miny: 0, maxx: 1000, maxy: 1000, w: 1000, h: 1000 };
  engine.elements.add(Object.assign(part, { draw: () => {}, getBoundingBox: () => box }));
  engine.zoomCtrl.centre({ x: 500, y: 500 }, 0.1);
  engine.selection.selectElements(part.getId());
  await redrawn(engine);
  const grey = readPixels(engine).filter((pixel) => (pixel & 0xff) < 0xa0);
  expect(grey.length).toBeGreaterThan(100);
});

test('of the hovered figures the first of the highest priority shows it, unless it is selected', async () => {
  const engine = startTestEngine({ usePriorityHover: true });
  const parts = [0, 5, 5].map((priorityHover) => square(engine, { x: 10, y: 10 }, { priorityHover }));
  engine.elements.setElements(parts);
  await redrawn(engine);
  const shown: BasePartClass[] = [];
  engine.drawing.controlHoverElement((part) => shown.push(part));
  Object.assign(engine.mouse, { x: 20, y: 20 });
  expect([engine.hover.hover(), engine.hover.hover()]).toEqual([true, false]);
  engine.drawing.drawHover();
  expect(shown).toEqual([parts[1]]);
  engine.selection.selectElements(parts[1]!.getId());
  engine.drawing.drawHover();
  expect(shown).toHaveLength(1);
});
