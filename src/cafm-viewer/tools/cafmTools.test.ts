import { expect, test, vi } from 'vitest';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import type { CafmApi } from '../engine/CafmApi';
import { cafmProfile } from '../engine/cafmProfile';

const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"><path d="M0 0h20v20H0z"/></svg>',
)}`;

function start(tool: string, params?: object) {
  const engine = startTestEngine({ profile: cafmProfile });
  engine.api.selectTool(tool, params);
  return { engine, hand: testHand(engine) };
}

test('the view zooms to a dragged rectangle, from whichever corner, and not to a tap', async () => {
  const { engine, hand } = start('zoom-to');
  hand.drag([300, 200], [301, 202]);
  expect(engine.scale.val).toBe(1);
  hand.drag([300, 200], [250, 180], [200, 125]);
  await vi.waitUntil(() => engine.scale.val === 4);
  expect(engine.canvas.getTransformedPoint(200, 150)).toEqual({ x: 250, y: 162.5 });
});

test('the knob of the zoom panel goes from the smallest zoom to the largest, and follows the zoom', () => {
  const { engine, hand } = start('move');
  const api = engine.api as unknown as CafmApi;
  expect([api.zoomPanelVisible(), api.zoomPanelVisible(true), api.zoomPanelVisible()]).toEqual([false, true, true]);
  const knob = '.zoom-toolbox-drag';
  const [x, y] = hand.find(knob);
  hand.press([x, y]);
  hand.move([x, 0]);
  expect(engine.scale.val).toBe(100);
  hand.move([x, 299]);
  hand.release();
  expect(engine.scale.val).toBeCloseTo(0.1);
  hand.move([x, 0]);
  expect(engine.scale.val).toBeCloseTo(0.1);
  const [, low] = hand.find(knob);
  engine.api.zoom(5000);
  expect(hand.find(knob)[1]).toBeLessThan(low - 40);
  expect(document.querySelector('.zoom-toolbox-title')!.textContent).toBe('5000%');
});

test('the select tool shows its picture under the pointer until it is chosen without one', async () => {
  const { engine, hand } = start('select', { imageUrl: PICTURE, initWidth: 20, initHeight: 20 });
  const isShownAt = (x: number, y: number) => {
    hand.move([x, y]);
    return engine.area.ctx.getImageData(x, y, 1, 1).data[3] === 255;
  };
  await vi.waitUntil(() => isShownAt(200, 150));
  expect(isShownAt(300, 150)).toBe(true);
  expect(engine.area.ctx.getImageData(200, 150, 1, 1).data[3]).toBe(0);
  engine.api.selectTool('move');
  engine.api.selectTool('select');
  expect(isShownAt(300, 150)).toBe(false);
});
