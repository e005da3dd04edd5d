import { expect, test } from 'vitest';
import { startTestEngine } from '../testEngine.testing';

test.each([
  ['a phone that is turned keeps the middle of the view', 500, 300, [50, 250]],
  ['the keyboard leaves the corner where it is', 300, 320, [100, 200]],
])('%s', async (_, width, height, corner) => {
  const engine = startTestEngine({ width: 300, height: 500 });
  engine.canvas.setView(2, 100, 200);
  Object.assign(engine.dom.getBaseElement().style, { width: `${width}px`, height: `${height}px` });
  await expect.poll(() => [engine.canvas.w, engine.canvas.h]).toEqual([width, height]);
  expect([engine.offset.x, engine.offset.y]).toEqual(corner);
});
