import { expect, test } from 'vitest';
import { startTestEngine } from '../testEngine.testing';

test.each([
  [1, 1, 1.05],
  [1.05, 1, 1.15],
  [1, -1, 0.95],
  [0.12, -1, 0.1],
  [0.05, -1, 0.05],
  [95, 1, 100],
  [400, 1, 400],
  [400, -1, 360],
])('from the zoom %f a notch of %i leads to %f', (zoom, vector, expected) => {
  const { scale, mouse } = startTestEngine();
  scale.setScale(zoom);
  mouse.vector = vector;
  expect(scale.getNewValue()).toBe(expected);
});

test('the next sheet begins with lines of a pixel, however far the last was enlarged', () => {
  const engine = startTestEngine();
  engine.scale.setScale(4);
  expect(engine.scale.lineWidth).toBe(0.25);
  engine.start({ el: engine.dom.getBaseElement() });
  expect([engine.scale.val, engine.scale.lineWidth]).toEqual([1, 1]);
});

test.each([
  ['a detail of 1 m, drawn in metres', 1],
  ['a site of 90 m, drawn in millimetres', 90_000],
])('%s is drawn with thin lines and fills the view', (_, size) => {
  const { scale, canvas, zoomCtrl, offset } = startTestEngine();
  canvas.processModelBbox({ minx: 0, miny: 0, maxx: size, maxy: size, w: size, h: size });
  zoomCtrl.fitToScreen();
  const side = Math.min(offset.width, offset.height);
  expect(scale.val * size).toBeGreaterThan(0.9 * side);
  const lineWidthPx = scale.lineWidth * scale.val;
  expect([lineWidthPx > 0.09, lineWidthPx < 2]).toEqual([true, true]);
});

test.each([
  ['far below 10 %', 60_000],
  ['far above 10,000 %', 0.3],
])('the wheel leaves a sheet that fits %s in small steps, and leads back', (_, size) => {
  const { scale, canvas, zoomCtrl, mouse } = startTestEngine();
  canvas.processModelBbox({ minx: 0, miny: 0, maxx: size, maxy: size, w: size, h: size });
  zoomCtrl.fitToScreen();
  const whole = scale.val;
  const turn = (vector: number) => {
    const before = scale.val;
    mouse.vector = vector;
    zoomCtrl.zoom();
    return scale.val / before;
  };
  const away = whole < 1 ? 1 : -1;
  const steps = [turn(away), turn(away), turn(away)];
  expect([Math.min(...steps) > 0.45, Math.max(...steps) < 1.6, scale.val === whole]).toEqual([true, true, false]);
  for (let notch = 0; notch < 9; notch++) turn(-away);
  expect(scale.val).toBe(whole);
});
