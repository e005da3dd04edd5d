/*
 * Measures an average pointer move over a large sheet, once with hovering and once with snapping,
 * painting included. The moves go to random spots as pointer events on the canvas. The baselines
 * do the search alone, putting the question to the figures one by one, and draw nothing.
 */
import type { Clip } from '~/drawing-core/elements/Clip';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { makeRandom } from '~/drawing-core/samplePlan.testing';
import type { Bench } from '../Bench.ts';
import { makeLargeSheet, VIEW } from '../largeSheet.ts';

const MOVES = 100;
/** A quarter of a frame. */
const MOVE_MS = 4;
const ANNOTATIONS = 200;

const random = makeRandom();
const pickSpot = () => ({ x: random() * VIEW.width, y: random() * VIEW.height });

const { engine, open } = makeLargeSheet();
await open();
// Has to come before the annotations, whose points are worked out from screen positions under this
// view.
await engine.api.fitToScreen();
engine.api.addElement(
  Array.from({ length: ANNOTATIONS }, () => {
    const { x, y } = pickSpot();
    // Two corners 40 pixels apart on the screen in both directions, turned into points of the
    // sheet.
    const points = [0, 40].map((px) => engine.canvas.getTransformedPoint(x + px, y + px));
    return { name: 'anno-cloud', points, styles: { strokeStyle: 'red' } };
  }),
);

/** The time of one move. They leap across the sheet, so nearly each has something else to show. */
function timeMoves(move: (x: number, y: number) => void): number {
  const startedAt = performance.now();
  for (let count = 0; count < MOVES; count++) {
    const { x, y } = pickSpot();
    move(x, y);
  }
  // A total of 250 ms for 100 moves gives 2.5 ms.
  return (performance.now() - startedAt) / MOVES;
}

/** The browser paints late: reading a pixel has it done now, so that it counts. */
const flush = (canvas: HTMLCanvasElement) => canvas.getContext('2d')!.getImageData(0, 0, 1, 1);

function movePointer(tool: string): number {
  const canvas = engine.dom.getCanvasElement();
  engine.api.selectTool(tool);
  return timeMoves((clientX, clientY) => {
    canvas.dispatchEvent(new PointerEvent('pointermove', { clientX, clientY, pointerType: 'mouse', bubbles: true }));
    flush(canvas);
  });
}

const askEveryFigure = (reachPx: number, ask: (part: BasePartClass, clip: Clip) => unknown) => ({
  name: 'only the search, by asking every figure',
  run: () =>
    timeMoves((x, y) => {
      // The clip is made anew for each spot, with a reach of 3 pixels for hovering and 5 for
      // snapping.
      const clip = engine.canvas.getClip(x, y, reachPx);
      engine.api.elements().filter((part) => ask(part, clip));
    }),
});

/**
 * Read after the clouds were added, so the number counts them too.
 */
const SHEET = `${engine.elements.getElementsLen()} figures`;

export const hovering: Bench = {
  name: `a pointer move with hover, drawn, on ${SHEET}`,
  unit: 'ms',
  limit: MOVE_MS,
  run: () => movePointer('select'),
  baseline: askEveryFigure(3, (part, clip) => engine.crossing.detectCrossHover(part, clip)),
};

export const snapping: Bench = {
  name: `a pointer move with snapping, drawn, on ${SHEET}`,
  unit: 'ms',
  limit: MOVE_MS,
  run: () => movePointer('anno-mea-line'),
  baseline: askEveryFigure(5, (part, clip) => engine.crossing.getNearestPoint(part, clip)),
};
