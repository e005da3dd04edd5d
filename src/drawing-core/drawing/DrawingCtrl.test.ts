import { expect, test } from 'vitest';
import type { Engine } from '../engine/Engine';
import { makeRandom, samplePlan } from '../samplePlan';
import { startTestEngine } from '../testEngine';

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

test('after any pans and zooms, some in the middle of a drawing, the picture is that of a new drawing', async () => {
  const engine = startTestEngine({ width: 700, height: 500 });
  openSheet(engine, 6000, 300);
  const { drawing } = engine;
  engine.elements.add(engine.parts.make('figure', samplePlan(1, 0)[0]!, { editing: true })!);
  await engine.api.fitToScreen();

  const random = makeRandom(7);
  const within = (size: number) => Math.floor(random() * size);
  for (let step = 0; step < 20; step++) {
    const [x, y] = [within(700), within(500)];
    if (random() < 0.6) {
      drawing.doMoveStart(x, y);
      drawing.doMove(x + within(300) - 150, y + within(300) - 150);
      drawing.doMoveStop();
    } else {
      drawing.doScaleStart();
      drawing.doScale(0.3 + random() * 2, x, y);
      drawing.doScaleStop();
    }
    if (random() < 0.5) await drawn(engine);
    else await new Promise((resolve) => setTimeout(resolve, random() * 20));
  }
  await drawn(engine);

  const shown = readPixels(engine);
  await redrawn(engine);
  expect(countDifferences(shown, readPixels(engine))).toBe(0);
  expect(new Set(shown).size).toBeGreaterThan(100);
});
