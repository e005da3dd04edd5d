import { expect, test } from 'vitest';
import type { Engine } from '../engine/Engine';
import { startTestEngine } from '../testEngine.testing';
import { testHand } from '../testHand.testing';
import { addCommonTools } from '../tools/addCommonTools';
import type { DrawnFigure } from '../tools/DrawnFigure';
import { addShapeTools } from './addShapeTools';
import { shapeParts } from './shapeParts';

function start(tool: string, pointerType = 'mouse') {
  const addTools = (engine: Engine) => [addCommonTools, addShapeTools].forEach((add) => add(engine));
  const engine = startTestEngine({ profile: { parts: shapeParts, addTools } });
  engine.api.selectTool(tool);
  const figures = () => engine.api.elements().map((part) => part.data() as DrawnFigure);
  return { engine, figures, hand: testHand(engine, { pointerType }) };
}

const isInked = ({ dom }: Engine, x: number, y: number) =>
  dom.getCanvasElement().getContext('2d')!.getImageData(x, y, 1, 1).data[1]! < 160;

// Drawn from (300, 200) back to (200, 140). Each spot is "x y"; after the bar come spots that stay empty.
test.each([
  ['anno-arrow', '250 170, 206 140, 202 145 | 293 199', [200, 140, 300, 200]],
  ['anno-box', '250 140, 200 170, 250 200, 300 170 | 250 170', [200, 140, 300, 200]],
  ['anno-circle', '183 200, 300 83 | 300 200', [183, 83, 417, 317]],
  ['anno-cloud', '210 130, 290 130, 310 150, 250 210, 190 190 | 210 140, 250 170', [190, 130, 310, 210]],
  ['anno-cross', '225 155, 275 155, 225 185 | 250 140', [200, 140, 300, 200]],
  ['anno-line', '250 170 | 206 140', [200, 140, 300, 200]],
])('%s is drawn, and comes back the same from its stored record', async (tool, spots, box) => {
  const { engine, figures, hand } = start(tool);
  const [inked, empty] = spots.split(' | ').map((list) => list.split(', '));
  const findInked = () =>
    [...inked!, ...empty!].filter((spot) => isInked(engine, ...(spot.split(' ').map(Number) as [0, 0])));
  hand.drag([300, 200], [260, 150], [200, 140]);
  expect(findInked()).toEqual(inked);
  const { minx, miny, maxx, maxy } = engine.api.elements()[0]!.getBoundingBox();
  expect([minx, miny, maxx, maxy].map(Math.round)).toEqual(box);

  const stored = JSON.stringify(figures());
  engine.api.dropElements();
  engine.api.addElement(JSON.parse(stored) as DrawnFigure[]);
  await new Promise<void>((resolve) => engine.api.redraw(resolve));
  expect([findInked(), JSON.stringify(figures())]).toEqual([inked, stored]);
});

test('a broken record is skipped, and a color that is none becomes grey', () => {
  const { engine } = start('move');
  const points = [
    { x: 0, y: 0 },
    { x: 9, y: 9 },
  ];
  const colors = ['blue', '', 'no color', {}, undefined];
  const boxes = colors.map((strokeStyle) => ({ name: 'anno-box', points, styles: { strokeStyle } }));
  engine.api.addElement([{ name: 'anno-circle' }, ...boxes]);
  expect(
    engine.api
      .elements()
      .map((part) => part.getDrawParams().strokeStyle)
      .join(),
  ).toBe('blue,#ccc,#ccc,#ccc,#ccc');
});

test('a record is in units of the plan, and an arrow keeps the zoom', () => {
  const { engine, figures, hand } = start('anno-arrow');
  engine.api.zoom(200);
  hand.drag([200, 150], [300, 190]);
  engine.styles.globals.lineWidth = 4;
  expect(figures()).toEqual([
    {
      id: expect.stringMatching(/^[\da-f]{24}$/) as string,
      ancestry: '/1:PROJECT/2:SHEET',
      type: 'annotation',
      name: 'anno-arrow',
      styles: { fillStyle: 'rgb(255,0,0)', strokeStyle: 'rgb(255,0,0)', lineWidth: 2 },
      points: [
        { x: 200, y: 150, scale: 2 },
        { x: 250, y: 170 },
      ],
    },
  ]);
});

test.each([
  ['anno-box', 'mouse', 2, []],
  ['anno-box', 'touch', 8, []],
  ['anno-cloud', 'touch', 8, []],
  ['anno-pen', 'touch', 2, [1]],
  ['anno-pen', 'touch', 3, [2]],
])('a tap with %s, in which the %s slips by %d px, makes figures of %j points', (tool, pointerType, slip, counts) => {
  const { figures, hand } = start(tool, pointerType);
  hand.drag([200, 150], [200 + slip, 151]);
  expect(figures().map(({ points }) => points.length)).toEqual(counts);
});

test('a finger draws a small shape when it goes further first, and comes back', () => {
  const { figures, hand } = start('anno-line', 'touch');
  hand.drag([200, 150], [210, 150], [205, 150]);
  expect(figures()).toHaveLength(1);
});

test('the pen takes each move once', () => {
  const { figures, hand } = start('anno-pen');
  hand.drag([200, 150], [210, 150], [210, 150], [220, 160]);
  expect(figures()[0]!.points.map(({ x }) => x)).toEqual([200, 210, 220]);
});

test('what was begun stays on its point of the plan when the wheel zooms', () => {
  const { figures, hand } = start('anno-line');
  hand.press([100, 100]);
  hand.move([300, 200]);
  for (let notch = 0; notch < 5; notch++) hand.turnWheel();
  hand.release();
  expect(figures()[0]!.points.map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([
    [100, 100],
    [300, 200],
  ]);
});

test.each([
  ['lands with the first, nothing is drawn', 210, []],
  ['comes when the stroke is under way, the stroke is kept', 300, ['anno-pen']],
])('when a second finger %s', (_, x, names) => {
  const { engine, figures, hand } = start('anno-pen', 'touch');
  hand.press([200, 150]);
  hand.move([x, 150]);
  testHand(engine, { pointerType: 'touch', pointerId: 2 }).drag([350, 250]);
  hand.release();
  expect(figures().map(({ name }) => name)).toEqual(names);
});

test('a palm that lies on the plan before the pen comes leaves no dot', () => {
  const { engine, figures, hand: palm } = start('anno-pen', 'touch');
  palm.press([350, 250]);
  testHand(engine, { pointerType: 'pen', pointerId: 2 }).drag([200, 150], [260, 150]);
  palm.release();
  expect(figures().map(({ points }) => points.map(({ x }) => x))).toEqual([[200, 260]]);
});

test('a change of tool in mid-drag leaves no figure, and the plan where it was', () => {
  const { engine, figures, hand } = start('anno-box');
  hand.press([100, 100]);
  hand.move([200, 200]);
  engine.api.selectTool('move');
  hand.move([210, 210]);
  hand.release();
  const lens = document.querySelector('.fenpoint-zoom-window');
  expect([figures(), engine.api.offset(), lens]).toEqual([[], { x: 0, y: 0 }, null]);
});

test('Delete removes the selected figures with any tool, but not while the user types or the plan is hidden or covered', () => {
  const { engine, figures, hand } = start('anno-box');
  const field = engine.dom.getBaseElement().appendChild(document.createElement('input'));
  const pressDelete = (target: Element) =>
    target.dispatchEvent(new KeyboardEvent('keyup', { keyCode: 46, bubbles: true }));
  hand.drag([100, 100], [150, 150]);
  engine.api.selectElements(engine.api.elements());
  expect(engine.api.isScenarioSelect()).toBe(true);
  engine.api.selectTool('move');
  pressDelete(field);
  expect(figures()).toHaveLength(1);
  const plan = engine.dom.getBaseElement();
  plan.style.display = 'none';
  pressDelete(document.body);
  expect(figures()).toHaveLength(1);
  plan.style.display = '';
  plan.inert = true;
  pressDelete(document.body);
  expect(figures()).toHaveLength(1);
  plan.inert = false;
  pressDelete(document.body);
  expect(figures()).toEqual([]);
});

test('the magnifier shows the drawing above the pointer, or a cross in its place', async () => {
  const { engine, hand } = start('anno-line');
  hand.press([200, 200]);
  hand.move([300, 200]);
  await new Promise(requestAnimationFrame);
  const lens = engine.dom.getBaseElement().querySelector<HTMLCanvasElement>('.fenpoint-zoom-window canvas')!;
  const colorAt = (x: number, y: number) => lens.getContext('2d')!.getImageData(x, y, 1, 1).data.slice(0, 3).join();
  expect(lens.getBoundingClientRect()).toMatchObject({ x: 275, y: 100 });
  expect([colorAt(5, 25), colorAt(25, 17)]).toEqual(['255,0,0', '255,255,255']);

  engine.zoomWindow.show({ cross: true });
  expect([colorAt(5, 25), colorAt(25, 17) === '255,255,255']).toEqual(['255,255,255', false]);
  engine.zoomWindow.show(true);
  expect(colorAt(5, 25)).toBe('255,0,0');
});

test('a cloud with corners far apart opens as a rectangle, and the view still fits the others', async () => {
  const { engine } = start('move');
  const draw = (id: string, x: number) => ({
    id,
    name: 'anno-cloud',
    styles: { strokeStyle: 'black', lineWidth: 3 },
    points: [
      { x: 20, y: 20 },
      { x, y: x },
    ],
  });
  engine.api.addElement([draw('small', 220), draw('huge', 1e9)]);
  await engine.api.fitToScreen();
  // On the upper edge of the huge one, beside the small one.
  const { x, y } = engine.canvas.getRetransformedPoint(245, 20);
  expect([engine.canvas.getModelWidth(), isInked(engine, Math.round(x), Math.round(y))]).toEqual([220, true]);
});
