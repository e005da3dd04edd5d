import { expect, test } from 'vitest';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { planProfile } from '../planProfile';
import type { SimpleTaskChunkClass } from './SimpleTaskChunkClass';
import { makeTaskDraw, type TaskFigureData } from './TaskFigureData';

const makePin = (strokeStyle?: string): TaskFigureData => ({
  id: 'pin',
  name: 'simple-task',
  type: 'task',
  styles: { fillStyle: strokeStyle, strokeStyle, lineWidth: 2 },
  points: [{ x: 100, y: 200 }],
  taskDraw: makeTaskDraw(),
  isOwn: true,
});

function open(strokeStyle?: string) {
  const engine = startTestEngine({ profile: planProfile });
  engine.api.addElement(makePin(strokeStyle));
  return { engine, pin: engine.api.getElementById('pin') as SimpleTaskChunkClass };
}

test.each([
  [4, false, 4.5],
  [2, false, 9],
  [2, true, 14.4],
  [1, true, 28.8],
  [0.5, false, 18],
  // Otherwise the pins of a sheet that is shown whole on a phone would be dots of two pixels.
  [0.1, false, 80],
])('at zoom %d, focused: %s, the radius is %d units, and the box follows', (zoom, isFocused, radius) => {
  const { engine, pin } = open('#e26a43');
  pin.getBoundingBox();
  if (isFocused) pin.focus();
  engine.canvas.setView(zoom, 0, 0);
  expect(pin.getRadius()).toBeCloseTo(radius);
  const { minx, maxy, w, h } = pin.getBoundingBox();
  expect([minx, maxy, w, h].map((value) => Math.round(value * 10) / 10)).toEqual(
    [100 - radius, 200, 2 * radius, 2.5 * radius].map((value) => Math.round(value * 10) / 10),
  );
});

test('the layer of a pin follows the color of its task', () => {
  const { engine, pin } = open('#F3D42C');
  expect(pin.propLayerNameFull()).toBe('completed');
  engine.layers.hide('sheetTask', 'completed');
  expect(pin.canDraw()).toBe(false);
  engine.api.updateElement('pin', { color: '#e26a43', points: [{ x: 5, y: 6 }] });
  expect([pin.propLayerNameFull(), pin.canDraw(), pin.getCenterPoint()]).toEqual(['opened', true, { x: 5, y: 6 }]);
  engine.api.updateElement('pin', { color: '#f3d42c' });
  expect(pin.canDraw()).toBe(false);
  expect(open().pin.propLayerNameFull()).toBe('opened');
});
