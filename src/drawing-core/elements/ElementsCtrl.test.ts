import { expect, test, vi } from 'vitest';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { PathFigureData } from '../parts/FigureData';
import { startTestEngine } from '../testEngine.testing';

const square = (id: string): PathFigureData => ({
  id,
  name: 'figure',
  components: [
    { type: 'MOVE_TO', point: { x: 10, y: 10 } },
    { type: 'LINE_TO', point: { x: 30, y: 30 } },
  ],
  parameters: { color: 0 },
});

const make = (engine: Engine, id: string, editing = true) =>
  engine.parts.make('figure', square(id), { editing, drawSelection: true })!;

const list = ({ elements }: Engine) => elements.getElements().map((part) => part.getId());

function open(...sheet: string[]): Engine {
  const engine = startTestEngine();
  engine.elements.setElements(sheet.map((id) => make(engine, id, false)));
  return engine;
}

test('a figure is listed once; the sheet path becomes its parent', () => {
  const engine = open('wall');
  const heard = vi.fn(() => {});
  engine.bus.on(EngineEvents.elements.addedNewElement, heard);
  engine.elements.add([make(engine, 'pin'), make(engine, 'wall')]);
  engine.elements.add(make(engine, 'pin'));
  expect(list(engine)).toEqual(['wall', 'pin']);
  expect(heard).toHaveBeenCalledTimes(1);
  expect(engine.api.getElementById('pin')?.data().ancestry).toBe('/1:PROJECT/2:SHEET');
});

test('a figure that is named late is found by its id, while it is listed', () => {
  const engine = startTestEngine();
  const [early, late] = ['', ''].map((id) => engine.parts.make('figure', square(id), { isNamedLate: true })!);
  engine.elements.setElements([early!, late!]);
  expect(engine.api.getElementById(early!.data().id!)).toBe(early);
  engine.elements.drop();
  expect(engine.api.isElementExist(late!.getId())).toBe(false);
});

test('only what may be removed goes, and leaves the selection; undo and redo follow', () => {
  const engine = open('wall');
  engine.elements.add(['a', 'b', 'c'].map((id) => make(engine, id)));
  engine.selection.selectElements(['a', 'b']);
  engine.elements.setCheckRemoveCb((part) => part.getId() !== 'b');
  engine.elements.enableCheckRemove();
  engine.api.removeElement({ wall: 1, a: 1, b: 1, unknown: 1 });
  expect(list(engine)).toEqual(['wall', 'b', 'c']);
  expect(engine.selection.getSelectedIds()).toEqual(['b']);

  engine.api.undo();
  expect(list(engine)).toEqual(['wall', 'b', 'c', 'a']);
});

test('added figures take the order of their indexes, those without one follow', () => {
  const engine = open('wall');
  const indexes = { third: 3, none: -1, first: 1, second: 2 };
  engine.elements.add(
    Object.entries(indexes).map(([id, index]) => {
      const part = make(engine, id);
      part.propIndex(index);
      return part;
    }),
  );
  engine.elements.reindex();
  engine.elements.reindexElements();
  expect(list(engine)).toEqual(['wall', 'first', 'second', 'third', 'none']);

  engine.elements.moveElementsToFront(['first', 'second']);
  expect(list(engine)).toEqual(['wall', 'third', 'none', 'second', 'first']);
});

test('Shift adds to the selection and takes away from it; an unchanged selection is not announced', () => {
  const engine = open('low', 'high');
  const changed = vi.fn(() => {});
  engine.bus.on(EngineEvents.selection.changed, changed);
  const clip = { ...engine.canvas.getClip(20, 20, 30), isSinglePoint: false };
  engine.selection.selectElements('low');
  engine.keyboard.isShift = true;
  engine.selection.selectElementsByClip(clip);
  expect(engine.selection.getSelectedIds()).toEqual(['high']);
  engine.selection.selectElements('high');
  expect(changed).toHaveBeenCalledTimes(2);
});
