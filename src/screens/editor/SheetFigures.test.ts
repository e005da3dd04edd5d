import { afterEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { Sheet } from '~/entities/sheet/Sheet';
import { Task } from '~/entities/task/Task';
import { planProfile } from '~/viewer/planProfile';
import { AnnotationEvents } from '~/vocabulary/events/entities/AnnotationEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { DefaultTaskFilters } from '../tasks/filters/DefaultTaskFilters';
import { SheetAnnotationsClass } from './annotations/SheetAnnotations';
import { SheetPins } from './pins/SheetPins';
import { SheetGaps } from './SheetGaps';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const PATH = '/p:PROJECT/plan:PLAN/s:SHEET';
const sheet = Object.assign(new Sheet(), { id: 's', ancestry: '/p:PROJECT/plan:PLAN' });
const gaps = { report() {} } as never;
const points = [
  { x: 10, y: 10 },
  { x: 90, y: 90 },
];

/** An empty sheet, and how often it is painted. */
function open(query: object) {
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  const engine = startTestEngine({ profile: planProfile });
  const paint = vi.spyOn(engine.canvas, 'drawBufferToBg');
  const getIds = () => engine.elements.getElements().map((part) => part.getId());
  const endDrawing = () => vi.waitUntil(() => !engine.drawing.isDrawing());
  return { engine, paint, getIds, endDrawing };
}

test('a hundred annotations that arrive together are painted together, and those of other sheets cost nothing', async () => {
  const none = { limit: () => ({ getItems: async () => [] }) };
  const { engine, paint, getIds, endDrawing } = open({ getSelectionByAncestry: () => none });
  const annotations = new SheetAnnotationsClass();
  annotations.open(engine, sheet, gaps);
  await annotations.place();
  await endDrawing();
  paint.mockClear();
  const content = { name: 'anno-box', type: 'annotation', points, styles: {} };
  for (let id = 0; id < 100; id++) {
    Broadcast.trig(AnnotationEvents.onUpdated, { id: `a${id}`, ancestry: PATH, content } as never);
  }
  await new Promise((resolve) => setTimeout(resolve));
  await endDrawing();
  Broadcast.trig(AnnotationEvents.onDeleted, { 'on another sheet': true });
  await new Promise((resolve) => setTimeout(resolve));
  await endDrawing();
  annotations.close();
  expect([getIds().length, paint.mock.calls.length]).toEqual([100, 1]);
});

test('new tasks are read together, again if they change meanwhile, and not placed if they are removed', async () => {
  vi.spyOn(DefaultTaskFilters, 'fill').mockResolvedValue(undefined as never);
  const answers: (() => void)[] = [];
  const getByIds = vi.fn((ids: readonly string[]) => {
    const tasks = ids.map((id) => Object.assign(new Task(), { id, ancestry: PATH, points }));
    return new Promise<Task[]>((resolve) => answers.push(() => resolve(tasks)));
  });
  const { engine, getIds } = open({ getByParentPath: async () => [], getByIds });
  const pins = new SheetPins(engine, sheet, gaps);
  await pins.place();
  vi.useFakeTimers();
  const { onCreated, onUpdated, onDeleted } = ProjectTaskEvents;
  for (const id of ['a', 'b', 'c']) Broadcast.trig(onCreated, { id, ancestry: PATH });
  await vi.runAllTimersAsync();
  Broadcast.trig(onUpdated, { id: 'a', title: 'Crack' });
  Broadcast.trig(onDeleted, { b: true });
  await vi.runAllTimersAsync();
  expect(getByIds.mock.calls).toEqual([[['a', 'b', 'c']], [['a']]]);
  answers[0]!();
  await vi.runAllTimersAsync();
  expect(getIds()).toEqual(['c']);
  answers[1]!();
  await vi.runAllTimersAsync();
  pins.close();
  expect(getIds()).toEqual(['c', 'a']);
});

test('pins and marks that the phone still held at a former place when the sheet was opened appear once they are moved', async () => {
  vi.spyOn(DefaultTaskFilters, 'fill').mockResolvedValue(undefined as never);
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.useFakeTimers();
  let isMoved = false;
  const task = Object.assign(new Task(), { id: 'task', ancestry: PATH, points });
  const mark = { id: 'mark', ancestry: PATH, content: { name: 'anno-box', type: 'annotation', points, styles: {} } };
  const { engine, getIds } = open({
    getByParentPath: async () => (isMoved ? [task] : []),
    getSelectionByAncestry: () => ({ limit: () => ({ getItems: async () => (isMoved ? [mark] : []) }) }),
  });
  const sheetGaps = new SheetGaps(() => {});
  const annotations = new SheetAnnotationsClass();
  annotations.open(engine, sheet, sheetGaps);
  const pins = new SheetPins(engine, sheet, sheetGaps);
  await Promise.all([annotations.place(), pins.place()]);
  sheetGaps.open();
  Broadcast.trig(SyncServiceEvents.parentWasMoved, ['task', 'annotation']);
  isMoved = true;
  await vi.advanceTimersByTimeAsync(10_000);
  for (const part of [annotations, pins, sheetGaps]) part.close();
  expect(getIds().toSorted()).toEqual(['mark', 'task']);
});
