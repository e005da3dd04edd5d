import { expect, test } from 'vitest';
import type { Engine } from '../engine/Engine';
import { HostEvents } from '../engine/HostEvents';
import { startTestEngine } from '../testEngine.testing';
import { testHand } from '../testHand.testing';
import { BaseItemToolClass } from '../tools/BaseItemToolClass';
import type { ScenarioMode } from './FenpointScenarioConst';

const drawn = (engine: Engine) => new Promise((resolve) => engine.api.one(HostEvents.drawEnd, resolve));

test('a pan and a pinch in one press are one step to undo, a tap is none', () => {
  const engine = startTestEngine();
  const first = testHand(engine, { pointerType: 'touch' });
  const second = testHand(engine, { pointerType: 'touch', pointerId: 2 });
  const view = () => [engine.api.zoom(), engine.api.offset()];
  first.drag([100, 100]);
  first.press([100, 100]);
  first.move([140, 120]);
  second.press([190, 120]);
  second.move([240, 120]);
  second.release();
  first.move([150, 130]);
  first.release();
  expect(view()).toEqual([200, { x: -25, y: -35 }]);
  expect(engine.history.getStates()).toHaveLength(1);

  engine.api.undo();
  expect(view()).toEqual([100, { x: 0, y: 0 }]);
  engine.api.redo();
  expect(view()).toEqual([200, { x: -25, y: -35 }]);
});

test.each<[ScenarioMode, string]>([
  ['view', 'press pans zooms'],
  ['edit', 'zooms'],
  ['not_move', 'move press zooms'],
  ['select', 'move zooms'],
])('in the mode "%s" these hover or act: %s', async (mode, expected) => {
  const engine = startTestEngine();
  const hand = testHand(engine);
  const corners = [0, 1, 2, 3].map((index) => ({ x: index % 3 ? 150 : 50, y: index > 1 ? 150 : 50 }));
  engine.api.addElement({ name: 'figure', components: corners.map((point) => ({ type: 'LINE_TO', point })) } as object);
  await engine.api.fitToScreen();
  engine.scenario.switchScenarios(mode);
  const changes = (read: () => unknown, act: () => void) => {
    engine.hover.dropHovers();
    const before = read();
    act();
    return read() !== before;
  };
  const hovered = () => engine.hover.getHovered().length;
  const seen = {
    move: changes(hovered, () => hand.move([200, 150])),
    press: changes(hovered, () => hand.press([200, 150])),
    pans: changes(
      () => engine.offset.x,
      () => hand.move([220, 150]),
    ),
    zooms: changes(() => engine.scale.val, hand.turnWheel),
  };
  expect(
    Object.entries(seen)
      .flatMap(([name, isSeen]) => (isSeen ? name : []))
      .join(' '),
  ).toBe(expected);
  expect(engine.dom.getBaseElement().className.match(/fenpoint-scenario-\w+/g)).toEqual([`fenpoint-scenario-${mode}`]);
});

test('a mode that comes in the middle of a pan does not leave the plan undrawn', async () => {
  const engine = startTestEngine();
  const hand = testHand(engine);
  hand.press([100, 100]);
  hand.move([150, 100]);
  engine.scenario.switchScenarios('edit');
  await drawn(engine);
  expect(engine.gesture.isWorking()).toBe(false);
});

test('with "second-click" a drawing begins at the first release and ends at the second', () => {
  const heard: string[] = [];
  class Tool extends BaseItemToolClass {
    override onMouseStart = () => void heard.push(`start ${this.engine.mouse.x}`);
    override onMouseMove = () => void heard.push(`move ${this.engine.mouse.x}`);
    override onMouseEnd = () => void heard.push(`end ${this.engine.mouse.x}`);
  }
  const engine = startTestEngine();
  const hand = testHand(engine);
  engine.tools.create(Tool, { name: 'two', mode: 'edit', scenario: 'second-click', visible: false });
  engine.api.selectTool('two');
  hand.drag([10, 10], [20, 10]);
  hand.move([30, 10]);
  hand.drag([40, 10], [50, 10]);
  expect(heard).toEqual(['start 20', 'move 50', 'end 50']);
});
