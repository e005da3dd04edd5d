/*
 * Puts 1000 pins and up to 500 statuses on a large sheet and times changes to them, the opening, a
 * pan and the tap that brings up a card. One engine serves all benches: a measurement either works
 * on the sheet that is open or opens it anew, bare or full, and leaves it so for whatever follows.
 * Changes are timed up to the end of the next drawing, pan and tap by the handling of their
 * events.
 */
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import type { FenpointAnnotationObjectClass } from '~/viewer/bim/FenpointAnnotationObjectClass';
import { makeTaskDraw } from '~/viewer/tasks/TaskFigureData';
import type { Bench } from '../Bench.ts';
import { makeLargeSheet } from '../largeSheet.ts';

const PINS = 1000;
const STATUSES = 500;
const EVENTS = 200;
const FRAMES = 60;
const FRAME_MS = 4;
const CARD_MS = 16;

const { engine, open } = makeLargeSheet({ tools: { defaultTool: 'move' }, tooltip: { tools: { move: true } } });
const { api, drawing, layers, history } = engine;
const colors = Object.values(TaskStateColors);

engine.tooltip.register('sheetTask', Object.assign(document.createElement('div'), { textContent: 'Crack' }));

function addOthers(): void {
  // 37 shares no factor with 1000, so each pin has a column and a row of its own: pin-1 stands at
  // 3.7% of the width and 0.1% of the height, pin-28 at 3.6% and 2.8%.
  const { minx, miny, w, h } = engine.canvas.getModelBox();
  const pins = Array.from({ length: PINS }, (_, index) => ({
    id: `pin-${index}`,
    name: 'simple-task',
    type: 'task',
    styles: { strokeStyle: colors[index % colors.length], lineWidth: 2 },
    points: [{ x: minx + (w * ((index * 37) % PINS)) / PINS, y: miny + (h * index) / PINS }],
    task: { id: `pin-${index}`, title: `Crack ${index}` },
    taskDraw: makeTaskDraw(),
  }));
  history.ignore(() => api.addElement(pins));
  const objects = api.elements().filter((part) => part.partType() === 'objects') as FenpointAnnotationObjectClass[];
  // A sheet with fewer objects gets fewer statuses, without an error.
  for (const object of objects.slice(0, STATUSES)) {
    object.status = 'accepted';
    api.updateElement(object.getId(), {});
  }
}

const nextDrawing = () => new Promise((resolve) => api.one(HostEvents.drawEnd, resolve));

async function timeOf(change: () => void): Promise<number> {
  const startedAt = performance.now();
  change();
  // Listening starts after the change, so this counts on the drawing ending later than the change
  // returns.
  await nextDrawing();
  return performance.now() - startedAt;
}

async function timeOpening(withOthers: boolean): Promise<number> {
  // Taking down the former sheet is left out of the time.
  engine.stop();
  const startedAt = performance.now();
  await open(withOthers ? addOthers : undefined);
  return performance.now() - startedAt;
}

/** All in one drawing, as the app shows what comes in one message. */
function together(change: () => void): void {
  drawing.silentMode(true);
  history.ignore(change);
  drawing.silentMode(false);
  drawing.draw();
}

/**
 * Turned over by each change, so that running one again undoes it and has something to draw.
 */
let isHidden = false;

const changes: Readonly<Record<string, () => void>> = {
  'a layer of tasks is switched': () => {
    isHidden = !isHidden;
    if (isHidden) layers.hide('sheetTask', 'completed');
    else layers.show('sheetTask', 'completed');
  },
  'a filter hides half of the pins, or shows them': () => {
    isHidden = !isHidden;
    for (let index = 0; index < PINS; index += 2) {
      const pin = api.getElementById(`pin-${index}`)!;
      pin.setAccess(pin.A_DRAW, !isHidden);
    }
    drawing.draw();
  },
  [`${EVENTS} tasks change at once`]: () =>
    together(() => {
      isHidden = !isHidden;
      const color = colors[isHidden ? 0 : 1];
      for (let index = 0; index < EVENTS; index++) api.updateElement(`pin-${index}`, { color });
    }),
};

const send = (type: string, clientX: number, clientY: number) =>
  engine.dom
    .getCanvasElement()
    .dispatchEvent(new PointerEvent(type, { pointerType: 'touch', clientX, clientY, bubbles: true }));

/** Also waits until the browser has painted: canvases are painted only when a frame needs them. */
async function showAll(): Promise<void> {
  await new Promise((resolve) => api.fitToScreen().then(resolve));
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
}

async function longestFrame(): Promise<number> {
  await showAll();
  let longest = 0;
  // Frame 0 presses at x = 400, 1 to 59 move by 5 pixels each, and 60 releases at 700. What is
  // timed is the handling of the event until dispatchEvent returns, not the wait for the frame.
  for (let frame = 0; frame <= FRAMES; frame++) {
    await new Promise(requestAnimationFrame);
    const startedAt = performance.now();
    send(frame === FRAMES ? 'pointerup' : frame ? 'pointermove' : 'pointerdown', 400 + 5 * frame, 400);
    longest = Math.max(longest, performance.now() - startedAt);
  }
  // Lets a drawing end after the release, so that it does not run into the next measurement.
  await nextDrawing();
  return longest;
}

async function timeCard(): Promise<number> {
  await showAll();
  // These bounds are in pixels of the screen, so they are read after the sheet has been fitted to
  // it. The pin exists only on a full sheet.
  const { minx, maxx, miny, maxy } = api.getElementById('pin-500')!.getScreenBounds();
  const startedAt = performance.now();
  send('pointerdown', (minx + maxx) / 2, (miny + maxy) / 2);
  // The clock stops as soon as the press has been handled; the release and the hiding of the card
  // only make ready for the next run.
  const time = performance.now() - startedAt;
  send('pointerup', (minx + maxx) / 2, (miny + maxy) / 2);
  api.hideTooltips();
  return time;
}

/** The same work on the sheet without pins and statuses. */
async function onBareSheet(measure: () => Promise<number>): Promise<number> {
  await timeOpening(false);
  return measure();
}

async function onFullSheet(measure: () => Promise<number>): Promise<number> {
  await timeOpening(true);
  return measure();
}

await open(addOthers);

/**
 * Order matters: the changes look up pins on whatever sheet is open. They have them from the
 * opening above, while baselines further down leave the sheet bare.
 */
export const benches: Bench[] = [
  ...Object.entries(changes).map(([name, change]) => ({
    name,
    unit: 'ms',
    run: () => timeOf(change),
    baseline: { name: 'everything anew', run: () => timeOf(() => api.redraw()) },
    maxRatio: 0.5,
  })),
  {
    name: `a large sheet opens with ${PINS} pins and ${STATUSES} statuses`,
    unit: 'ms',
    run: () => timeOpening(true),
    baseline: { name: 'without them', run: () => timeOpening(false) },
    maxRatio: 1.3,
  },
  {
    name: 'the longest frame of a pan with them',
    unit: 'ms',
    run: () => onFullSheet(longestFrame),
    baseline: { name: 'without them', run: () => onBareSheet(longestFrame) },
    limit: FRAME_MS,
  },
  {
    name: 'from the tap on a pin to its card',
    unit: 'ms',
    run: () => onFullSheet(timeCard),
    baseline: { name: 'everything anew', run: () => timeOf(() => api.redraw()) },
    limit: CARD_MS,
  },
];
