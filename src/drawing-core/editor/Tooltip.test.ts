import { expect, test } from 'vitest';
import { FenpointAnnotationBoxClass } from '../annotations/shapeParts';
import { EngineEvents } from '../engine/EngineEvents';
import { HostEvents } from '../engine/HostEvents';
import type { PartData } from '../parts/FigureData';
import { startTestEngine } from '../testEngine.testing';
import { testHand } from '../testHand.testing';
import { addCommonTools } from '../tools/addCommonTools';

function start() {
  const heard: string[] = [];
  class Pin extends FenpointAnnotationBoxClass {
    override partType = () => 'pin';
    override canFocus = () => true;
    override focus = () => void heard.push(`focus ${this.getId()}`);
    override unfocus = () => void heard.push(`unfocus ${this.getId()}`);
  }
  const engine = startTestEngine({
    tools: { defaultTool: 'move' },
    tooltip: { tools: { move: true } },
    profile: { parts: { pin: Pin, box: FenpointAnnotationBoxClass }, addTools: addCommonTools },
  });
  const add = (id: string, name: string, x: number, y: number) =>
    engine.api.addElement({
      id,
      name,
      points: [
        { x, y },
        { x: x + 20, y: y + 20 },
      ],
    } as PartData);
  add('middle', 'pin', 190, 100);
  add('cover', 'box', 190, 100);
  add('corner', 'pin', 10, 270);
  const tip = document.createElement('div');
  tip.style.cssText = 'position: absolute; z-index: 2; width: 80px; height: 40px; pointer-events: none';
  engine.tooltip.register('pin', tip);
  engine.api.on(HostEvents.tooltipDraw, ({ id }) => void heard.push(`draw ${id}`));
  const getPlace = () => (tip.checkVisibility() ? [tip.offsetLeft, tip.offsetTop] : 'hidden');
  return { engine, heard, getPlace, tip, hand: testHand(engine) };
}

test('a tip stands under the tapped figure, inside the view, until the sheet is tapped', () => {
  const { heard, getPlace, hand } = start();
  hand.drag([200, 110]);
  hand.drag([200, 110]);
  expect(getPlace()).toEqual([200, 120]);
  hand.drag([20, 280]);
  expect(getPlace()).toEqual([80, 260]);
  hand.drag([300, 50]);
  expect(getPlace()).toBe('hidden');
  expect(heard.join(', ')).toBe('focus middle, draw middle, unfocus middle, focus corner, draw corner, unfocus corner');
});

test('the picture loses the focused look of a pin when the tip goes on to another', () => {
  const { engine, heard, hand } = start();
  engine.bus.on(EngineEvents.drawing.startDrawing, () => void heard.push('picture'));
  hand.drag([200, 110]);
  engine.drawing.draw();
  hand.drag([20, 280]);
  expect(heard.slice(heard.indexOf('picture'))).toEqual([
    'picture',
    'unfocus middle',
    'focus corner',
    'picture',
    'draw corner',
  ]);
});

test.each<[string, (started: ReturnType<typeof start>) => void, unknown]>([
  ['a pan', ({ hand }) => hand.drag([200, 110], [205, 110]), [205, 120]],
  ['a move by the host', ({ engine }) => engine.api.offset(5, 0), [205, 120]],
  ['a tool that is not listed', ({ engine }) => engine.api.selectTool('select'), 'hidden'],
  [
    'the hiding of its figure',
    ({ engine }) => {
      const pin = engine.api.getElementById('middle')!;
      pin.setAccess(pin.A_DRAW, false);
      engine.drawing.draw();
    },
    'hidden',
  ],
  ['the removal of its figure', ({ engine }) => engine.api.removeElement(['middle']), 'hidden'],
])('%s hides the tip', (_, act, afterNextTap) => {
  const started = start();
  const { hand, getPlace } = started;
  hand.drag([200, 110]);
  act(started);
  expect(getPlace()).toBe('hidden');
  hand.drag([200, 110]);
  expect(getPlace()).toEqual(afterNextTap);
});

test('until the finger that opened a tip is lifted, the next one reaches the picture below', () => {
  const { engine, getPlace, tip } = start();
  tip.style.pointerEvents = 'auto';
  const [first, second] = [1, 2].map((pointerId) => testHand(engine, { pointerType: 'touch', pointerId }));
  first!.press([200, 110]);
  expect(getPlace()).toEqual([200, 120]);
  const zoom = engine.api.zoom();
  second!.press([210, 130]);
  second!.move([210, 230]);
  expect([getPlace(), engine.mouse.fingers, engine.api.zoom() > zoom]).toEqual(['hidden', 2, true]);
  first!.release();
  second!.release();
  expect(tip.style.pointerEvents).toBe('auto');
});

test('a finger may miss a pin by a little, a mouse may not', () => {
  const { engine, getPlace } = start();
  testHand(engine).drag([218, 110]);
  expect(getPlace()).toBe('hidden');
  testHand(engine, { pointerType: 'touch' }).drag([218, 110]);
  expect(getPlace()).toEqual([200, 120]);
});

test.each([
  ['touch', 'slips opens a pin, and leaves the view where it is', [204, 208], [200, 120], 0],
  ['pen', 'slips does the same', [204], [200, 120], 0],
  ['touch', 'goes on moves the view, which does not jump', [204, 208, 210], 'hidden', 2],
  ['touch', 'is quick moves the view all the way', [230], 'hidden', 30],
])('a tap by %s that %s', (pointerType, _, way, place, moved) => {
  const { engine, getPlace } = start();
  testHand(engine, { pointerType }).drag([200, 110], ...way.map((x) => [x, 110] as const));
  expect([getPlace(), 0 - engine.offset.x]).toEqual([place, moved]);
});
