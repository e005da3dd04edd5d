import { cafmProfile } from '~/cafm-viewer/engine/cafmProfile';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { Bench } from './Bench.ts';
import { makeLargeSheet } from './largeSheet.ts';

const MARKS = 500;
const REPLACING_MS = 100;

const cafm = makeLargeSheet({}, cafmProfile);
const plan = makeLargeSheet();
const { api, canvas, chunks, themes } = cafm.engine;
await cafm.open();
api.historyEnable(false);

const nextDrawing = () => new Promise((resolve) => api.one(HostEvents.drawEnd, resolve));

function makeMarks(name: string, count: number) {
  const { minx, miny, w, h } = canvas.getModelBox();
  return Array.from({ length: count }, (_, index) => {
    const [x, y] = [minx + (w * ((index * 37) % count)) / count, miny + (h * index) / count];
    const points = [x, x + w / 50].map((end, corner) => ({ x: end, y: y + (corner * h) / 50 }));
    return { id: `${name}-${index}`, name, points, styles: { strokeStyle: '#f00', lineWidth: 2 } };
  });
}

const removeMarks = () => api.removeElement(api.elements().filter((part) => part.canEdit()));

async function timeOf(change: () => void): Promise<number> {
  const startedAt = performance.now();
  change();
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

/** Neither pays for closing the drawing of the other. */
async function timeOpening({ engine, open }: typeof cafm): Promise<number> {
  engine.stop();
  const startedAt = performance.now();
  await open();
  const time = performance.now() - startedAt;
  engine.stop();
  return time;
}

export const benches: Bench[] = [
  {
    name: `${MARKS} marks over it are replaced`,
    unit: 'ms',
    run: () =>
      timeOf(() => {
        removeMarks();
        api.addElement(makeMarks('anno-circle', MARKS));
      }),
    baseline: {
      name: 'one after the other, and everything anew',
      run: () =>
        timeOf(() => {
          removeMarks();
          for (const mark of makeMarks('anno-circle', MARKS)) api.addElement(mark);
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
      return timeOf(() => api.addElement(makeMarks('anno-box', 1)));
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
  // Last, because it leaves the engine stopped.
  {
    name: 'a large drawing opens in the CAFM engine',
    unit: 'ms',
    run: () => timeOpening(cafm),
    baseline: { name: 'in the engine for plans', run: () => timeOpening(plan) },
    maxRatio: 1.15,
  },
];
