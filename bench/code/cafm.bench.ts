import { cafmProfile } from '~/cafm-viewer/engine/cafmProfile';
import type { ShapeRecord } from '~/cafm-viewer/host/CafmHost';
import { makeCafm } from '~/cafm-viewer/host/makeCafm';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { Point } from '~/drawing-core/parts/FigureData';
import type { Bench } from '../Bench.ts';
import { makeLargeSheet } from '../largeSheet.ts';
import { longestFrame } from '../longestFrame.ts';

const PINS = 500;
const REPLACING_MS = 100;
const FRAME_MS = 4;

const PIN = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="28" height="42"><path fill="#c00" d="M0 0h28L14 42z"/></svg>',
)}`;

const cafm = makeLargeSheet({}, cafmProfile);
const plan = makeLargeSheet();
const { api, canvas, chunks, themes } = cafm.engine;
await cafm.open();
api.historyEnable(false);
const host = makeCafm(cafm.engine);

const nextDrawing = () => new Promise((resolve) => api.one(HostEvents.drawEnd, resolve));

/** Their places are the same each time, their ids are new. */
function makePins(): ShapeRecord[] {
  const { minx, miny, w, h } = canvas.getModelBox();
  return Array.from({ length: PINS }, (_, index) => {
    const corner = { x: minx + (w * ((index * 37) % PINS)) / PINS, y: miny + (h * index) / PINS };
    const bounds = { 'left-top': corner, 'right-bottom': { x: corner.x + 28, y: corner.y + 42 } };
    return { name: 'anno-image', points: [corner], imageUrl: PIN, w: 28, h: 42, bounds };
  });
}

function makeBox(): ShapeRecord {
  const { minx, miny, w, h } = canvas.getModelBox();
  const points = [0.4, 0.42].map((share) => ({ x: minx + share * w, y: miny + share * h })) as [Point, Point];
  return { name: 'anno-box', points, styles: { strokeStyle: '#f00', lineWidth: 2 } };
}

const addPins = () => new Promise<void>((resolve) => host.AddShapes(makePins()).then(() => resolve()));

const removeMarks = () => api.removeElement(api.elements().filter((part) => part.canEdit()));

async function timeOf(change: () => unknown): Promise<number> {
  const startedAt = performance.now();
  await change();
  if (api.isDrawing()) await nextDrawing();
  return performance.now() - startedAt;
}

/** Redraws with a hatch in every room, or without any. */
async function redrawRooms(pattern?: string): Promise<number> {
  const objects: string[] = [];
  chunks.processObjects((part) => objects.push(part.getId()));
  await timeOf(removeMarks);
  await timeOf(() => themes!.removeThemesByObjects());
  if (pattern) {
    await timeOf(() => themes!.setThemeObjects([{ pattern, foreground: '#080', background: '#efe', objects }]));
  }
  return timeOf(() => api.redraw());
}

/** Closes the drawings outside of the measured time. */
async function timeOpening({ engine }: typeof plan, open: () => Promise<void>): Promise<number> {
  engine.stop();
  const startedAt = performance.now();
  await open();
  const time = performance.now() - startedAt;
  engine.stop();
  return time;
}

const place = cafm.engine.dom.getBaseElement();

/** As a page that embeds the viewer does it. */
const loadDrawing = () =>
  new Promise<void>((resolve, reject) => {
    host.initViewer(place);
    host.LoadDrawing('').then(function (failure) {
      if (this.isFail) reject(new Error(String(failure)));
      else resolve();
    });
  });

export const benches: Bench[] = [
  {
    name: `${PINS} pins over it are replaced`,
    unit: 'ms',
    run: () =>
      timeOf(() => {
        removeMarks();
        return addPins();
      }),
    baseline: {
      name: 'one after the other, and everything anew',
      run: () =>
        timeOf(() => {
          removeMarks();
          for (const pin of makePins()) api.addElement(pin);
          api.redraw();
        }),
    },
    limit: REPLACING_MS,
    maxRatio: 0.5,
  },
  {
    name: 'a box is put under its lines',
    unit: 'ms',
    run: async () => {
      await timeOf(removeMarks);
      return timeOf(() => api.addElement(makeBox()));
    },
    baseline: { name: 'everything anew', run: () => timeOf(() => api.redraw()) },
    maxRatio: 0.5,
  },
  {
    name: 'everything anew, with a hatch in every room',
    unit: 'ms',
    run: () => redrawRooms('netSlant'),
    baseline: { name: 'without hatches', run: () => redrawRooms() },
    maxRatio: 3,
  },
  {
    name: 'the longest frame of a pan, with a hatch in every room',
    unit: 'ms',
    run: async () => {
      await redrawRooms('netSlant');
      return longestFrame(cafm.engine, (frame) => [400 + 5 * frame]);
    },
    baseline: { name: 'everything anew', run: () => redrawRooms('netSlant') },
    limit: FRAME_MS,
  },
  // Last, because it leaves the engine stopped.
  {
    name: 'a large drawing opens in the CAFM engine',
    unit: 'ms',
    run: () => timeOpening(cafm, loadDrawing),
    baseline: { name: 'in the engine for plans', run: () => timeOpening(plan, plan.open) },
    maxRatio: 1.15,
  },
];
