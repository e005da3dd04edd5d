import { expect, test } from 'vitest';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import { planProfile } from '../planProfile';
import type { SelectBar } from './SelectBar';

function start(count: number) {
  const engine = startTestEngine({ profile: planProfile, tools: { defaultTool: 'select' } });
  const points = () => [
    { x: 100, y: 100 },
    { x: 120, y: 120 },
  ];
  engine.api.addElement(Array.from({ length: count }, () => ({ name: 'anno-box', points: points() })));
  const info = engine.dom.getBaseElement().querySelector('.fenpoint-select-bar-info')!;
  return { engine, info, hand: testHand(engine) };
}

test.each([
  [21, '21 one'],
  [12, '12 many'],
  [22, '22 few'],
])('%d editable figures read "%s"; others are not counted', (count, text) => {
  const { engine, info, hand } = start(count + 1);
  engine.api.elements()[0]!.editing = false;
  const infoElements = { num: 'one', gen: 'few', plu: 'many' };
  engine.editor.create<SelectBar>('select-bar')!.setTexts({ info: '%s ', infoElements });
  hand.click('[action="select"]');
  expect(info.textContent).toBe(text);
});

test('a band that ends over "remove" only selects', () => {
  const { engine, info, hand } = start(2);
  hand.click('[action="select"]');
  hand.drag([80, 80], hand.find('[action="remove"]'));
  expect(info.textContent).toBe('Selected 2item');
  hand.click('[action="remove"]');
  expect(engine.api.elements()).toEqual([]);
});

test('a click in which the mouse slips selects what lies near, not what the tiny band encloses', () => {
  const { info, hand } = start(1);
  hand.drag([98, 110], [97, 111]);
  expect(info.textContent).toBe('Selected 1item');
});

test('what was hidden after it was selected is not removed', () => {
  const { engine, info, hand } = start(2);
  const [hidden] = engine.api.elements();
  hand.click('[action="select"]');
  hidden!.propVisible(false);
  hand.click('[action="remove"]');
  expect([engine.api.elements(), info.textContent]).toEqual([[hidden], 'Selected 0items']);
});

test('the bar is seen while the select tool is current and offered', () => {
  const { engine, info } = start(0);
  const tool = engine.tools.getTool('select')!;
  const steps = [
    () => tool.enable(),
    () => tool.visible(false),
    () => tool.visible(true),
    () => engine.api.selectTool('move'),
    () => engine.api.selectTool('select'),
    () => tool.disable(),
  ];
  const seen = steps.map((step) => {
    step();
    return info.checkVisibility();
  });
  expect(seen).toEqual([true, false, true, false, true, false]);
});
