/*
 * Checks that `JsonReader` returns what `JSON.parse` would, whether workers or the page do the
 * parsing. The shared `text` is long enough to be sent to a worker, and mixes paths that get
 * packed with entries that must stay as they are. Further tests cover the sharing of threads,
 * aborted reads and workers that fail.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { clone } from '~/kernel/values/objects/clone';
import type { PathFigureData } from '../parts/FigureData';
import { PackedPath } from '../parts/PackedPath';
import { samplePlan } from '../samplePlan.testing';
import { startTestEngine } from '../testEngine.testing';
import { JsonReader } from './JsonReader';
import type { LayerRecord } from './SheetManifest';

/**
 * Neither number survives rounding to single precision, and the second is written with an exponent
 * in JSON.
 */
const point = { x: 1 / 3, y: -1e-7 };
const move = { type: 'MOVE_TO', point };
const cubic = { id: 'own', components: [move, { type: 'CUBIC_CURVE_TO', points: [point, { x: 9, y: 9 }, point] }] };
/**
 * None of these seven may be packed; the first test would otherwise count more than `1 + PATHS`
 * packed paths.
 */
const unusual = [
  null,
  7,
  { components: [] },
  { components: [move, { type: 'LINE_TO' }] },
  { components: [move, { type: 'ARC_TO', point }] },
  { components: [{ type: 'LINE_TO', point }] },
  { components: [move], name: 'Дверь' },
];
const PATHS = 1000;
const records = [{ layerName: 'Стены', figures: [cubic, ...unusual, ...samplePlan(PATHS, 10)] }, null, { figures: 1 }];
const text = JSON.stringify(records);

/**
 * Passes a `Blob`, where the other tests pass a string, so both kinds of content are read.
 */
const readFigures = async (reader: JsonReader) => ((await reader.read(new Blob([text]))) as LayerRecord[])[0]!.figures;

test('a large file reads as it was written; its plain paths are packed', async () => {
  const reader = new JsonReader();
  expect(clone(await reader.read(text))).toEqual(JSON.parse(text));
  expect((await readFigures(reader)).filter((figure) => figure instanceof PackedPath)).toHaveLength(1 + PATHS);
  await expect(reader.read(text.slice(0, -1))).rejects.toThrow(SyntaxError);
});

test('a long list of records comes whole, and in its order', async () => {
  // A thousand of these make about 103,000 characters, just above the 100,000 up to which the page
  // parses by itself. A shorter list would not reach a worker.
  const objects = Array.from({ length: 1000 }, (_, id) => ({ id, name: 'Дверь', components: [move] }));
  const reader = new JsonReader();
  reader.prepare();
  expect(await reader.read(JSON.stringify(objects))).toEqual(objects);
});

test('packed paths have the boxes, the points and the pixels of plain ones', async () => {
  const show = (figures: readonly unknown[]) => {
    const { parts, elements, drawing } = startTestEngine();
    // The slice starts at index 8, after `cubic` and the seven unusual entries, and leaves out the
    // last ten figures. `cubic` is then added at the end, so that curves are compared too.
    const paths = figures.slice(1 + unusual.length, -10).concat(figures[0]) as PathFigureData[];
    const made = elements.setElements(paths.map((figure) => parts.make('figure', figure)!));
    return [made.map((part) => [part.getBoundingBox(), part.getHelpPoints()]), drawing.paintModel(0.2).toDataURL()];
  };
  expect(show(await readFigures(new JsonReader()))).toEqual(show(clone(records[0]!.figures as unknown[])));
});

test('many files share a few threads, and those that are no longer wanted are not parsed', async () => {
  const asked = vi.spyOn(Worker.prototype, 'postMessage');
  onTestFinished(() => asked.mockRestore());
  const reader = new JsonReader();
  const leaving = new AbortController();
  // At most six reads start at once, and the first ten have no signal. The ten that can be aborted
  // are therefore still waiting when `abort` is called, and none of them is posted to a worker.
  const reads = Array.from({ length: 20 }, (_, index) => reader.read(text, index < 10 ? undefined : leaving.signal));
  leaving.abort();
  const outcomes = await Promise.allSettled(reads);
  expect(outcomes.map(({ status }) => status === 'fulfilled')).toEqual(reads.map((_, index) => index < 10));
  expect(asked).toHaveBeenCalledTimes(10);
  expect(new Set(asked.mock.contexts).size).toBeLessThan(7);
});

// A missing script is reported by an error event, while a script from another origin may be
// refused by the constructor itself. Either way `ask` rejects and `read` falls back to
// `JSON.parse`.
test.each([
  ['fails to load', () => new Worker('/no-such-worker.js')],
  ['is refused', () => new Worker('https://far.test/worker.js')],
])('when the thread %s, the page reads the file itself', async (_, start) => {
  expect(await new JsonReader(start).read(text)).toEqual(JSON.parse(text));
});

test('a thread that was prepared and has failed to load is not asked', async () => {
  const workers: Worker[] = [];
  const reader = new JsonReader(() => {
    workers.push(new Worker('/no-such-worker.js'));
    return workers.at(-1)!;
  });
  reader.prepare();
  // These listeners are added after the handler that `rest` sets, so once they have run, the
  // failed workers are no longer idle. A read given to one of them would wait forever, as its
  // error does not come twice.
  await Promise.all(workers.map((worker) => new Promise((resolve) => worker.addEventListener('error', resolve))));
  expect(await reader.read(text)).toEqual(JSON.parse(text));
});
