import { expect, test } from 'vitest';
import type { Engine } from '../engine/Engine';
import type { Point } from '../parts/FigureData';
import { makeRandom, samplePlan } from '../samplePlan.testing';
import { startTestEngine } from '../testEngine.testing';
import { testHand } from '../testHand.testing';

const makeDot = (engine: Engine, point: Point) =>
  engine.parts.make('figure', { components: [{ type: 'MOVE_TO', point }] } as object)!;

const redraw = (engine: Engine) => new Promise<void>((resolve) => engine.api.redraw(resolve));

async function startSnapping(...dots: Point[]) {
  const engine = startTestEngine();
  engine.api.elements(dots.map((dot) => makeDot(engine, dot)));
  await redraw(engine);
  engine.area.attach();
  engine.magnito.freeDrawStart();
  const snap = (x: number, y: number) => {
    testHand(engine).move([x, y]);
    return [engine.magnito.x, engine.magnito.y];
  };
  return { engine, snap };
}

test('the nearest point within five pixels wins, of equal ones the later; hidden ones do not count', async () => {
  const { engine, snap } = await startSnapping({ x: 100, y: 100 }, { x: 104, y: 100 });
  expect([snap(101, 100), snap(102, 100), snap(109, 100), snap(108, 104)]).toEqual([
    [100, 100],
    [104, 100],
    [104, 100],
    [108, 104],
  ]);
  engine.api.elements()[1]!.propVisible(false);
  expect(snap(103, 100)).toEqual([100, 100]);
});

test('one marker follows the pointer until it leaves; Shift holds snapping off while the window has the keys', async () => {
  const { engine, snap } = await startSnapping({ x: 100, y: 100 });
  const isMarked = (x: number) => engine.area.ctx.getImageData(x - 10, 90, 20, 20).data.some(Boolean);
  snap(200, 100);
  snap(102, 101);
  expect([isMarked(200), isMarked(100)]).toEqual([false, true]);
  document.dispatchEvent(new KeyboardEvent('keydown', { shiftKey: true }));
  expect([snap(102, 101), isMarked(100)]).toEqual([[102, 101], false]);
  window.dispatchEvent(new Event('blur'));
  expect(snap(102, 101)).toEqual([100, 100]);
  engine.dom.getBaseElement().dispatchEvent(new PointerEvent('pointerleave', { pointerType: 'mouse' }));
  expect(isMarked(100)).toBe(false);
});

test('on a crowded sheet, also a new one, it finds what asking every figure would find', async () => {
  const { engine, snap } = await startSnapping({ x: 1, y: 1 });
  const figures = samplePlan(1500, 100, { width: 400, height: 300 });
  engine.api.elements(figures.map((figure) => engine.parts.make('font' in figure ? 'text' : 'figure', figure)!));
  engine.elements.add(makeDot(engine, { x: 200.5, y: 150.5 }));
  const random = makeRandom(7);
  for (let turn = 0; turn < 100; turn++) {
    if (turn === 10) await redraw(engine);
    const [x, y] = turn % 20 ? [Math.floor(random() * 400), Math.floor(random() * 300)] : [200, 150];
    const clip = engine.canvas.getClip(x, y, 5);
    const points = engine.api.elements().flatMap((part) => engine.crossing.getNearestPoint(part, clip) ?? []);
    const best = points.reduce((a, b) => (b.distance <= a.distance ? b : a), { x, y, distance: 5 });
    expect(snap(x, y)).toEqual([best.x, best.y]);
  }
});
