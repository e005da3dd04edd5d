import { expect, test, vi } from 'vitest';
import { BasePartClass } from '../parts/BasePartClass';
import type { PartData } from '../parts/FigureData';
import { startTestEngine } from '../testEngine.testing';
import type { Engine } from './Engine';

const settle = (wait: { then: (done: () => void) => void }) => new Promise<void>((resolve) => wait.then(resolve));

function open(minx: number, miny: number, maxx: number, maxy: number, size = { width: 800, height: 600 }): Engine {
  const engine = startTestEngine(size);
  const part = new BasePartClass(engine, { id: 'sheet' });
  part.initBoundingBox([
    { x: minx, y: miny },
    { x: maxx, y: maxy },
  ]);
  engine.elements.setElements([part]);
  return engine;
}

const middle = ({ canvas }: Engine) => canvas.getTransformedPoint(400, 300);

test.each([
  ['a large sheet', [1000, 1000, 5000, 3000], 0.2],
  ['a sheet in inches', [0, 0, 11, 8.5], 70.58],
] as const)('%s fits the view, in its middle', async (_, [minx, miny, maxx, maxy], zoom) => {
  const engine = open(minx, miny, maxx, maxy);
  await settle(engine.api.fitToScreen());
  expect(engine.scale.val).toBe(zoom);
  expect(middle(engine).x).toBeCloseTo((minx + maxx) / 2);
  expect(middle(engine).y).toBeCloseTo((miny + maxy) / 2);
});

test('a sheet that was opened in a hidden element fits the view once it is shown', async () => {
  const engine = open(0, 0, 1600, 600, { width: 0, height: 0 });
  await settle(engine.api.fitToScreen());
  Object.assign(engine.config.el.style, { width: '800px', height: '600px' });
  await vi.waitUntil(() => engine.scale.val === 0.5);
  expect(middle(engine)).toEqual({ x: 800, y: 300 });
});

test('a rectangle is brought to the middle, as large as it fits', async () => {
  const engine = open(0, 0, 1000, 1000);
  await settle(engine.api.zoomTo({ x: 0, y: 0, w: 200, h: 100 }));
  expect(engine.api.zoom()).toBe(400);
  expect(middle(engine)).toEqual({ x: 100, y: 50 });
});

test('zoom and offset stay within their limits and answer what they set', () => {
  const { api } = open(0, 0, 1000, 1000);
  expect([api.zoom(250), api.zoom(5), api.zoom(20_000), api.zoom(100)]).toEqual([250, 10, 10_000, 100]);
  expect([api.offset(-30, -40), api.offset()]).toEqual([
    { x: -30, y: -40 },
    { x: -30, y: -40 },
  ]);
});

test('a pin, whose size on the plan depends on the zoom, is shown alike every time', async () => {
  class Pin extends BasePartClass {
    override getBoundingBox() {
      const size = 45 / this.engine.scale.val;
      return { minx: 500, miny: 500, maxx: 500 + size, maxy: 500 + size, w: size, h: size };
    }
  }
  const engine = open(0, 0, 1000, 1000);
  engine.elements.add(new Pin(engine, { id: 'pin' }));
  const zooms: number[] = [];
  for (let turn = 0; turn < 2; turn++) {
    await new Promise<void>((resolve) => engine.api.focusElement('pin', resolve));
    zooms.push(engine.api.zoom());
  }
  expect(zooms[1]).toBe(zooms[0]);
  expect(engine.api.focusElement('unknown')).toBe(false);
});

test('while the engine is stopped nothing happens, and nobody waits', () => {
  const engine = open(0, 0, 100, 100);
  engine.stop();
  const { api } = engine;
  const done = vi.fn();
  api.zoom(50, done);
  api.offset(1, 1, done);
  api.redraw(done);
  api.getPrintImage(done);
  api.fitToScreen().then(done);
  api.addElement({ name: 'figure' } as PartData);
  expect(done).toHaveBeenCalledTimes(5);
  expect([api.zoom(), api.offset(), api.elements().length]).toEqual([0, { x: 0, y: 0 }, 1]);
});

test('the print shows the whole sheet', async () => {
  const engine = open(0, 0, 1600, 300);
  const image = new Image();
  engine.api.getPrintImage((address) => (image.src = address!));
  await image.decode();
  expect([image.width, image.height]).toEqual([1600, 300]);
});
