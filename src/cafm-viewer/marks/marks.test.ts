import { afterEach, expect, test, vi } from 'vitest';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { PartData } from '~/drawing-core/parts/FigureData';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import { cafmProfile } from '../engine/cafmProfile';
import { isMark } from './Mark';

type Hand = ReturnType<typeof testHand>;

const PIN = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="28" height="42"><path fill="#00f" d="M0 0h28v30H0z"/></svg>',
)}`;

const styles = { fillStyle: 'rgb(255,0,0)', strokeStyle: 'rgb(255,0,0)', lineWidth: 2 };

afterEach(() => void vi.useRealTimers());

function start(tool: string, params?: object, pointerType = 'mouse') {
  const engine = startTestEngine({ profile: cafmProfile });
  engine.api.selectTool(tool, params);
  const marks = () =>
    engine.api
      .elements()
      .filter(isMark)
      .map((part) => part.getStruct());
  return { engine, marks, hand: testHand(engine, { pointerType }) };
}

const press = (key: string, type = 'keydown', init: KeyboardEventInit = {}) =>
  document.body.dispatchEvent(
    new KeyboardEvent(type, { key, keyCode: key === 'Escape' ? 27 : 16, bubbles: true, ...init }),
  );

const pressEscape = () => ['keydown', 'keyup'].forEach((type) => press('Escape', type));

const redraw = (engine: Engine) => new Promise<void>((resolve) => engine.api.redraw(resolve));

test.each<[string, (hand: Hand, engine: Engine) => void, string]>([
  [
    'taps, ended by a double tap on the last vertex',
    (hand) =>
      [
        [150, 50],
        [250, 50],
        [250, 150],
        [250, 150],
      ].forEach(([x, y]) => hand.drag([x!, y!])),
    '150,50 250,50 250,150 150,50',
  ],
  [
    'a first side that was dragged, ended by Escape',
    (hand) => {
      hand.drag([150, 50], [200, 50], [250, 60]);
      pressEscape();
    },
    '150,50 250,60 150,50',
  ],
  [
    'Shift, which turns the side to the nearest 45 degrees',
    (hand) => {
      hand.drag([150, 50]);
      press('Shift', 'keydown', { shiftKey: true });
      hand.drag([226, 114]);
      press('Shift', 'keyup');
      hand.drag([150, 200]);
      pressEscape();
    },
    '150,50 220,120 150,200 150,50',
  ],
  [
    'a zoom on the way, ended by another tool',
    (hand, engine) => {
      hand.drag([200, 100]);
      hand.drag([300, 100]);
      engine.api.zoom(200);
      const { x, y } = engine.canvas.getRetransformedPoint(150, 120);
      hand.drag([x, y]);
      engine.api.selectTool('move');
    },
    '200,100 300,100 150,120 200,100',
  ],
  [
    'one tap alone, which is no polygon',
    (hand) => {
      hand.drag([150, 50]);
      pressEscape();
    },
    '',
  ],
])('a polygon of %s', (_, draw, points) => {
  const { engine, marks, hand } = start('anno-polygon');
  draw(hand, engine);
  const drawn = marks().map((mark) => mark.points.map(({ x, y }) => `${Math.round(x)},${Math.round(y)}`).join(' '));
  expect(drawn.join('; ')).toBe(points);
});

test('a finger that slips while it taps places one vertex, and its double tap ends the polygon', () => {
  const { marks, hand } = start('anno-polygon', undefined, 'touch');
  hand.drag([150, 50], [155, 50]);
  hand.drag([250, 50]);
  hand.drag([250, 150], [254, 150]);
  hand.drag([250, 150]);
  expect(marks().map(({ points }) => points.map(({ x, y }) => [x, y]))).toEqual([
    [
      [150, 50],
      [250, 50],
      [254, 150],
      [150, 50],
    ],
  ]);
});

test('a pinch does not end a polygon, and Escape reaches nothing else while one is drawn', () => {
  const { engine, marks, hand } = start('anno-polygon', undefined, 'touch');
  const escaped = vi.fn();
  document.body.addEventListener('keydown', escaped);
  [[150, 50] as const, [250, 50] as const].forEach((spot) => hand.drag(spot));
  hand.press([300, 200]);
  testHand(engine, { pointerType: 'touch', pointerId: 2 }).drag([350, 250]);
  hand.release();
  expect(document.querySelector('.fenpoint-zoom-window')).toBeNull();
  hand.drag([250, 150]);
  pressEscape();
  expect([marks()[0]!.points.length, escaped.mock.calls.length]).toEqual([4, 0]);
  pressEscape();
  expect(escaped).toHaveBeenCalledTimes(1);
  document.body.removeEventListener('keydown', escaped);
});

test('a pin lands under the pointer at any zoom, and nothing does before its picture is there', async () => {
  const { engine, marks, hand } = start('anno-image', { imageUrl: PIN, initWidth: 28, initHeight: 42 });
  engine.api.zoom(200);
  const { x, y } = engine.canvas.getTransformedPoint(200, 150);
  hand.drag([200, 150]);
  expect(marks()).toEqual([]);
  await vi.waitUntil(() => {
    hand.move([200, 150]);
    return engine.area.ctx.getImageData(200, 150, 1, 1).data[3];
  });
  hand.drag([200, 150]);
  const corner = { x: x - 14, y: y - 21 };
  expect(marks()[0]).toEqual({
    id: expect.any(String) as string,
    name: 'anno-image',
    points: [corner],
    imageUrl: PIN,
    w: 28,
    h: 42,
    bounds: { 'left-top': corner, 'right-bottom': { x: corner.x + 28, y: corner.y + 42 } },
    angle: 0,
    styles,
  });
});

test('marks come back the same from what hosts store, turned ones and their pictures too', async () => {
  const { engine, marks } = start('move');
  const corner = { x: 200, y: 100 };
  const bounds = { 'left-top': corner, 'right-bottom': { x: 228, y: 142 } };
  const position = { x: 60, y: 200 };
  const points = [
    { x: 20, y: 20 },
    { x: 100, y: 20 },
    { x: 100, y: 80 },
    { x: 20, y: 20 },
  ];
  const records: PartData[] = [
    { name: 'anno-image', points: [corner], imageUrl: PIN, w: 28, h: 42, bounds, angle: 1, styles } as PartData,
    {
      name: 'anno-text',
      points: [position],
      position,
      text: 'Door',
      font: { name: 'Arial', size: 30 },
      angle: 1,
      styles,
    } as PartData,
    { name: 'anno-polygon', points, styles, angle: 0.5 } as PartData,
    { name: 'anno-cloud', points: [points[2], position], styles } as PartData,
  ];
  engine.api.addElement(records);
  const isBlue = () => {
    const pixels = engine.canvas.ctx.getImageData(0, 0, 400, 300).data;
    return pixels.some((value, index) => index % 4 === 2 && value === 255 && !pixels[index - 1] && !pixels[index - 2]);
  };
  await vi.waitUntil(isBlue);
  await redraw(engine);
  const shown = engine.api.getScreenImage();
  const structs = marks();
  engine.api.removeElement(structs.map(({ id }) => id!));
  await redraw(engine);
  expect(engine.api.getScreenImage()).not.toBe(shown);
  // The former viewer stored the angle of a text twice.
  const font = { name: 'Arial', size: 30, rotation: -1 };
  engine.api.addElement(structs.map((mark) => (mark.name === 'anno-text' ? { ...mark, font } : mark)));
  await redraw(engine);
  expect(engine.api.getScreenImage()).toBe(shown);
  expect(marks()).toContainEqual(expect.objectContaining({ name: 'anno-text', font }));

  engine.api.removeElement(structs.map(({ id }) => id!));
  engine.api.undo();
  await redraw(engine);
  expect(engine.api.getScreenImage()).toBe(shown);
});

test.each([
  [0, false],
  [Math.PI / 2, true],
])('a text with the angle %s turns about its middle', async (angle, isInkedAbove) => {
  const { engine } = start('move');
  const font = { name: 'Arial', size: 30 };
  engine.api.addElement({
    name: 'anno-text',
    position: { x: 150, y: 200 },
    text: 'HHHHHHH',
    font,
    angle,
    styles,
  } as PartData);
  await redraw(engine);
  const { minx, miny, w } = engine.api.elements()[0]!.getBoundingBox();
  const above = engine.canvas.ctx.getImageData(minx, miny - w / 4, w, w / 8).data;
  expect(above.some((value) => value < 100)).toBe(isInkedAbove);
});

test('a mark whose picture is missing keeps its place and its record', async () => {
  const { engine, marks } = start('move');
  const bounds = { 'left-top': { x: 10, y: 10 }, 'right-bottom': { x: 38, y: 52 } };
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  engine.api.addElement({ name: 'anno-image', imageUrl: 'data:,none', points: [{ x: 10, y: 10 }], bounds } as PartData);
  await vi.waitUntil(() => !engine.pictures!.isLoading());
  await redraw(engine);
  expect(marks()).toHaveLength(1);
  error.mockRestore();
});

test('a text is typed in place, and removed by the Delete key once it is selected', () => {
  const { engine, marks, hand } = start('anno-text');
  hand.drag([100, 100]);
  const field = document.activeElement as HTMLInputElement;
  field.value = 'Door';
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect(marks()).toMatchObject([
    { name: 'anno-text', text: 'Door', position: { x: 100, y: 100 }, font: { size: 14 } },
  ]);
  engine.api.selectElements(engine.api.elements());
  document.body.dispatchEvent(new KeyboardEvent('keyup', { keyCode: 46, bubbles: true }));
  expect(marks()).toEqual([]);
});
