import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { Bench } from '../Bench.ts';
import { konva, type Painter, plainLoop } from '../drawingBaselines.ts';
import { type Figure, makeLargeSheet, readFigures } from '../largeSheet.ts';
import { longestFrame } from '../longestFrame.ts';

const OPENINGS = 30;
const TASK_MS = 50;
const FRAME_MS = 4;

const { engine, open } = makeLargeSheet({ tools: { defaultTool: 'move' } });
await open();
const zoom = engine.scale.val;
const areTexts = (await readFigures()).map((figure) => 'font' in figure);
const texts = areTexts.filter(Boolean).length;

/** Read when first drawn again: a hundred megabytes of records would slow the openings, which come before. */
let figures: Figure[] | undefined;

const painters = { 'a plain loop': plainLoop, konva };

/** Sets one figure beside each of the two `painters`; `maxRatios` go by their names. */
function besideBoth(
  bench: Omit<Bench, 'baseline'>,
  run: (painter: Painter) => unknown,
  maxRatios: Partial<Record<keyof typeof painters, number>> = {},
): Bench[] {
  return Object.entries(painters).map(([name, painter]) => ({
    ...bench,
    baseline: { name, run: () => run(painter) },
    maxRatio: maxRatios[name as keyof typeof painters],
  }));
}

declare const gc: () => void;

/** Collects the garbage first, so that nobody pays for that of the work before. */
async function timeOf(work: () => unknown): Promise<number> {
  gc();
  const startedAt = performance.now();
  await work();
  return performance.now() - startedAt;
}

/**
 * The two other ways can neither draw in slices nor move a picture: their time is also that of their longest task, and
 * of each frame of a gesture.
 */
async function timeDrawing(painter: Painter): Promise<number> {
  const { draw, free } = painter((figures ??= await readFigures()));
  const time = await timeOf(() => draw(zoom));
  free?.();
  return time;
}

async function timeOpening(painter: Painter): Promise<number> {
  let free: (() => void) | undefined;
  const time = await timeOf(async () => {
    const picture = painter(await readFigures());
    picture.draw(zoom);
    ({ free } = picture);
  });
  free?.();
  return time;
}

/** The longest time for which the page doesn't answer. */
async function longestTask(work: () => Promise<void>): Promise<number> {
  gc();
  const channel = new MessageChannel();
  let [last, longest] = [performance.now(), 0];
  channel.port1.onmessage = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    channel.port2.postMessage(0);
  };
  channel.port2.postMessage(0);
  await work();
  await new Promise((resolve) => setTimeout(resolve));
  channel.port1.close();
  return longest;
}

const drawAll = () => new Promise<void>((resolve) => engine.api.fitToScreen().then(() => resolve()));
const nextDrawing = () => new Promise((resolve) => engine.api.one(HostEvents.drawEnd, resolve));

/** Several collections with pauses: after a single one, the figure swung by the weight of a whole sheet. */
async function measureHeap(): Promise<number> {
  for (let round = 0; round < 5; round++) {
    await new Promise((resolve) => setTimeout(resolve, 200));
    gc();
  }
  return (performance as Performance & { memory: { usedJSHeapSize: number } }).memory.usedJSHeapSize / 2 ** 20;
}

let firstHeap = 0;

async function openOften(): Promise<number> {
  await open();
  firstHeap = await measureHeap();
  for (let count = 1; count < OPENINGS; count++) await open();
  return measureHeap();
}

/** From a view into the middle of the plan, around which nothing has been painted yet. */
async function fromTheMiddle(change: () => void): Promise<number> {
  const { minx: x, miny: y, w, h } = engine.canvas.getModelBox();
  await new Promise((resolve) => engine.api.zoomTo({ x, y, w, h }, 50).then(resolve));
  return timeOf(() => {
    change();
    return nextDrawing();
  });
}

function pan(): void {
  engine.drawing.doMoveStart(900, 400);
  engine.drawing.doMove(400, 400);
  engine.drawing.doMoveStop();
}

function afresh(measure: (work: () => Promise<void>) => Promise<number>): Promise<number> {
  engine.stop();
  return measure(() => open());
}

const inMs = (name: string, run: Bench['run'], limit?: number) => ({ name, run, unit: 'ms', limit });

export const benches: Bench[] = [
  ...besideBoth(
    inMs(`${areTexts.length - texts} paths and ${texts} texts from the bytes to the picture`, () => afresh(timeOf)),
    timeOpening,
    { 'a plain loop': 1.5, konva: 0.33 },
  ),
  ...besideBoth(
    inMs('the longest task from the bytes on', () => afresh(longestTask), TASK_MS),
    timeOpening,
  ),
  ...besideBoth(
    inMs('the same sheet is drawn again', () => timeOf(drawAll)),
    timeDrawing,
    { 'a plain loop': 1.5 },
  ),
  ...besideBoth(
    inMs('the longest task while it is drawn', () => longestTask(drawAll), TASK_MS),
    timeDrawing,
  ),
  ...besideBoth(
    inMs('the longest frame of a pan', () => longestFrame(engine, (frame) => [400 + 5 * frame]), FRAME_MS),
    timeDrawing,
  ),
  ...besideBoth(
    inMs(
      'the longest frame of a pinch',
      () => longestFrame(engine, (frame) => [600 - 4 * frame, 700 + 4 * frame]),
      FRAME_MS,
    ),
    timeDrawing,
  ),
  {
    ...inMs('the drawing after a pan of 500 px', () => fromTheMiddle(pan)),
    baseline: { name: 'everything anew', run: () => fromTheMiddle(() => engine.api.redraw()) },
  },
  {
    name: `memory after ${OPENINGS} openings`,
    unit: 'MB',
    run: openOften,
    baseline: { name: 'after the first', run: () => firstHeap },
    maxRatio: 1.1,
  },
];
