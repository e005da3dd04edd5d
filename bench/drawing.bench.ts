/*
 * Compares the drawing engine with a plain canvas loop and with Konva on one generated plan of
 * 50,000 paths and 5000 texts. The plan is kept as JSON text, so that opening it includes the
 * parsing. One engine serves all benches and is filled while the module loads, as redrawing and
 * panning need its elements. The benches cover a full redraw, the way from text to picture, the
 * longest task of a redraw, and a pan.
 */
import Konva from 'konva';
import { coreComponents } from '~/drawing-core/engine/coreComponents';
import { createEngine } from '~/drawing-core/engine/createEngine';
import { coreParts } from '~/drawing-core/parts/coreParts';
import type { PathFigureData, TextFigureData } from '~/drawing-core/parts/FigureData';
import { samplePlan } from '~/drawing-core/samplePlan';
import type { Bench } from './Bench.ts';

type Figure = PathFigureData | TextFigureData;

const [WIDTH, HEIGHT] = [1280, 800];
const SIZE = `${WIDTH}x${HEIGHT}`;
const PATHS = 50_000;
const TEXTS = 5000;
const ZOOM = 0.32;

const bytes = JSON.stringify(samplePlan(PATHS, TEXTS));
/**
 * Gives new objects at each call, so no opening gets figures that an earlier one has handled.
 */
const read = () => JSON.parse(bytes) as Figure[];

const el = document.createElement('div');
el.style.cssText = `width: ${WIDTH}px; height: ${HEIGHT}px`;
document.body.append(el);
const engine = createEngine({
  logPrefix: 'bench:',
  components: coreComponents,
  parts: coreParts,
  sheetPath: () => '/',
});
engine.start({ el });

function open(): Promise<void> {
  engine.canvas.dropModelBbox();
  const params = { hover: false, layerGroup: 'drawings' };
  // A figure with a font becomes a text, the others become paths.
  const parts = read().map((figure) => engine.parts.make('font' in figure ? 'text' : 'figure', figure, params)!);
  engine.elements.setElements(parts);
  return new Promise((resolve) => engine.api.fitToScreen().then(() => resolve()));
}

const redraw = () => new Promise<void>((resolve) => engine.drawing.redraw(resolve));

const plain = document.createElement('canvas');
Object.assign(plain, { width: WIDTH, height: HEIGHT });
const ctx = plain.getContext('2d')!;
const figures = read();

function color({ parameters }: PathFigureData): string {
  const values = parameters!.color as readonly number[];
  // Three numbers such as 255, 0, 0 give rgb(255,0,0); a fourth makes it rgba.
  return `${values.length === 4 ? 'rgba' : 'rgb'}(${values.join()})`;
}
/**
 * Worked out beforehand, so the plain loop is timed for drawing and not for building strings.
 */
const colors = figures.map((figure) => ('font' in figure ? '#000' : color(figure)));

/** Strokes each figure on its own, and has the browser paint it. */
function drawPlainly(): void {
  // Clears without the zoom. At 0.32 the same rectangle would cover just about 410 by 256 pixels,
  // and the last picture would remain around it.
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  ctx.clearRect(0, 0, WIDTH, HEIGHT);
  ctx.setTransform(ZOOM, 0, 0, ZOOM, 0, 0);
  for (const [index, figure] of figures.entries()) {
    ctx.fillStyle = ctx.strokeStyle = colors[index]!;
    if ('font' in figure) {
      ctx.font = `${figure.font.size}px ${figure.font.name}`;
      ctx.fillText(figure.text!, figure.position.x, figure.position.y);
      continue;
    }
    ctx.beginPath();
    for (const component of figure.components) {
      if ('points' in component) {
        const [control, end] = component.points;
        ctx.quadraticCurveTo(control!.x, control!.y, end!.x, end!.y);
      } else if (component.type === 'MOVE_TO') ctx.moveTo(component.point.x, component.point.y);
      else ctx.lineTo(component.point.x, component.point.y);
    }
    if (figure.parameters!.filled) ctx.fill();
    ctx.stroke();
  }
  // Reading a pixel back makes the browser carry out the drawing calls it has queued. Without it,
  // the time could end before the work is done.
  ctx.getImageData(0, 0, 1, 1);
}

function openKonva(): void {
  const container = document.createElement('div');
  const stage = new Konva.Stage({ container, width: WIDTH, height: HEIGHT, scaleX: ZOOM, scaleY: ZOOM });
  // A layer that doesn't listen skips the second, hidden drawing that Konva uses to find the shape
  // under the pointer.
  const layer = new Konva.Layer({ listening: false });
  for (const figure of read()) {
    if ('font' in figure) {
      const { position, text, font } = figure;
      layer.add(new Konva.Text({ ...position, text, fontFamily: font.name, fontSize: font.size }));
      continue;
    }
    const points = figure.components.flatMap((component) =>
      'points' in component ? component.points : component.point,
    );
    const stroke = color(figure);
    layer.add(new Konva.Line({ points: points.flatMap(({ x, y }) => [x, y]), stroke, strokeWidth: 1 }));
  }
  stage.add(layer);
  layer.draw();
  // Reads a pixel for the same reason as the plain loop, so both times include the painting.
  layer.getNativeCanvasElement().getContext('2d')!.getImageData(0, 0, 1, 1);
  // Each run creates its own stage, which would otherwise pile up.
  stage.destroy();
}

await open();

export const drawing: Bench = {
  name: `the engine draws ${PATHS} paths and ${TEXTS} texts at ${SIZE}`,
  run: redraw,
  baseline: { name: 'a plain loop', run: drawPlainly },
};

export const opening: Bench = {
  name: 'the same from the bytes to the picture',
  run: open,
  baseline: { name: 'konva', run: openKonva },
};

/** The longest time for which the page doesn't answer. */
async function longestTask(work: () => Promise<void>): Promise<number> {
  const channel = new MessageChannel();
  let [last, longest, isOver] = [performance.now(), 0, false];
  // A message sends the next one, so they arrive one after another while the page is free. A task
  // that blocks the page delays the next message: arrivals at 10 and 70 ms make a halt of 60.
  // Timers would blur this, as browsers stretch nested ones to at least 4 ms.
  channel.port1.onmessage = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    if (!isOver) channel.port2.postMessage(0);
  };
  channel.port2.postMessage(0);
  await work();
  // Lets a message that waited behind the work arrive, so that the last halt counts too.
  await new Promise((resolve) => setTimeout(resolve));
  isOver = true;
  return longest;
}

export const tasks: Bench = {
  name: 'the longest task of that drawing',
  unit: 'ms',
  run: () => longestTask(redraw),
  baseline: { name: 'a plain loop', run: () => longestTask(async () => drawPlainly()) },
};

function pan(): Promise<void> {
  engine.drawing.doMoveStart(600, 400);
  // Goes left or right at random, so that many runs don't carry the plan steadily off to one side.
  engine.drawing.doMove(600 + (Math.random() < 0.5 ? -90 : 90), 400);
  engine.drawing.doMoveStop();
  // Starts to listen after the move has ended, so this relies on the engine drawing later and not
  // within doMoveStop.
  return new Promise((resolve) => engine.userBus.one('design-drawend', resolve));
}

export const panning: Bench = {
  name: 'the engine draws after a pan',
  run: pan,
  baseline: { name: 'everything anew', run: redraw },
};
