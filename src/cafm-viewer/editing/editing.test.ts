/*
 * Drives the group edit tool in a test engine with simulated pointers, and checks the boxes of the
 * marks, the ids reported when an edit ends, and the pixels. During an edit, `area.ctx` holds the
 * overlay with the frame and handles, and `canvas.ctx` the picture below it, so the tests read
 * both. Each test begins with `open()`, which resolves once the marks are drawn and the tool is
 * selected. A mark has to be picked by a press before its handles can be dragged.
 */
import { expect, test, vi } from 'vitest';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { PartData } from '~/drawing-core/parts/FigureData';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import { CafmHostEvents } from '../engine/CafmHostEvents';
import { cafmProfile } from '../engine/cafmProfile';
import { isMark } from '../marks/Mark';

/**
 * A blue triangle. It has to be encoded, since a bare # would begin a fragment and cut the data
 * URL short.
 */
const PIN = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="60"><path fill="#00f" d="M0 0h40v60z"/></svg>',
)}`;

const styles = { strokeStyle: 'rgb(255,0,0)', lineWidth: 2 };
const corner = { x: 100, y: 100 };
const end = { x: 200, y: 150 };

/** Each lies in the box from (100, 100) to (200, 150), more or less. */
const marks: Record<string, object> = {
  box: { name: 'anno-box', points: [corner, end] },
  circle: { name: 'anno-circle', points: [{ x: 150, y: 150 }, end] },
  arrow: { name: 'anno-arrow', points: [corner, end] },
  turned: { name: 'anno-polygon', points: [corner, { x: 200, y: 100 }, end, corner], angle: Math.PI / 2 },
  polygon: { name: 'anno-polygon', points: [corner, { x: 200, y: 100 }, end, corner] },
  text: { name: 'anno-text', text: 'Door', position: { x: 100, y: 140 }, font: { name: 'Arial', size: 50 } },
  pin: {
    name: 'anno-image',
    imageUrl: PIN,
    points: [corner],
    w: 100,
    h: 50,
    bounds: { 'left-top': corner, 'right-bottom': end },
  },
};

/**
 * Opens an engine with one mark for each id, which is also its key in `marks`. The records are
 * cloned so that no edit reaches the shared table. `ended` goes on filling during the test, in the
 * order in which edits end.
 */
async function open(...ids: string[]) {
  const engine = startTestEngine({ profile: cafmProfile, groupEditColor: 'rgb(255,255,0)' });
  const ended: string[] = [];
  engine.api.on(CafmHostEvents.editingEnded, (part) => void ended.push(part.getId()));
  engine.api.addElement(ids.map((id) => ({ ...structuredClone(marks[id]), id, styles }) as PartData));
  // The pin has a picture to load, which has to be there before the first drawing that the test
  // relies on.
  await vi.waitUntil(() => !engine.pictures!.isLoading());
  await redraw(engine);
  engine.api.selectTool('groupEdit');
  return { engine, ended, hand: testHand(engine) };
}

const redraw = (engine: Engine) => new Promise<void>((resolve) => engine.api.redraw(resolve));

/** The box of a mark as it is seen, also if the mark is turned. */
const boxOf = (part: BasePartClass) => {
  // Rounded because turning a mark leaves small fractions in its coordinates.
  const { minx, miny, maxx, maxy } = part.getSeenBox();
  return [minx, miny, maxx, maxy].map(Math.round);
};

// Each row has the press, the release and the expected box as minx, miny, maxx, maxy. In the
// first, a drag by (30, -10) shifts all four sides. In the last, the corner would leave a width of
// 115 - 100 = 15, and the box keeps its old size instead.
test.each([
  ['moved', [150, 125], [180, 115], [130, 90, 230, 140]],
  ['resized at its top left corner', [100, 100], [70, 80], [70, 80, 200, 150]],
  ['resized at its bottom left corner', [100, 150], [90, 180], [90, 100, 200, 180]],
  ['made too small', [200, 150], [115, 160], [100, 100, 200, 150]],
] as const)('a box is %s', async (_, from, to, box) => {
  const { engine, hand } = await open('box');
  // A tap on the top edge picks the box, so that the next press can find its handles.
  hand.drag([150, 100]);
  hand.drag(from, to);
  expect(boxOf(engine.api.getElementById('box')!)).toEqual(box);
});

type Drag = readonly [from: readonly [number, number], to: readonly [number, number]];
/**
 * Press and release in the same place: picks the mark and leaves it as it is.
 */
const tap: Drag = [
  [150, 120],
  [150, 120],
];
/**
 * From straight above the middle (150, 125) to straight right of it, which is a quarter turn. The
 * distance grows from 75 to 150, but just the direction counts.
 */
const turnRight: Drag = [
  [150, 50],
  [300, 125],
];

type IsMeant = (red: number, green: number, blue: number, alpha: number) => boolean;
const isAnything: IsMeant = (_red, _green, _blue, alpha) => alpha > 0;
/**
 * Matches the red of the strokes and the blue of the pin. The yellow edit color and white fail by
 * their green, black and empty pixels by the maximum.
 */
const isOfMark: IsMeant = (red, green, blue) => green < 60 && Math.max(red, blue) > 200;

/**
 * Returns the offsets of the matching pixels' red bytes. Both canvases are read over the same 400
 * by 300 area, so equal offsets mean the same place.
 */
function findInk(ctx: CanvasRenderingContext2D, isMeant: IsMeant): Set<number> {
  const { data } = ctx.getImageData(0, 0, 400, 300);
  const places = Array.from({ length: data.length / 4 }, (_, index) => index * 4);
  return new Set(places.filter((at) => isMeant(data[at]!, data[at + 1]!, data[at + 2]!, data[at + 3]!)));
}

// The last drag of each is looked at before the release.
test.each<[string, Drag[], number[]]>([
  [
    'box',
    [
      tap,
      [
        [200, 150],
        [240, 160],
      ],
    ],
    [100, 100, 240, 160],
  ],
  [
    'circle',
    [
      [
        [150, 150],
        [160, 150],
      ],
      [
        [210, 200],
        [230, 210],
      ],
    ],
    [110, 100, 230, 220],
  ],
  [
    'polygon',
    [
      tap,
      [
        [100, 100],
        [80, 90],
      ],
    ],
    [80, 90, 200, 150],
  ],
  [
    'turned',
    [
      tap,
      [
        [125, 75],
        [110, 60],
      ],
    ],
    [110, 60, 175, 175],
  ],
  [
    'pin',
    [
      tap,
      turnRight,
      [
        [150, 125],
        [170, 140],
      ],
      [
        [145, 190],
        [135, 210],
      ],
    ],
    [135, 90, 195, 210],
  ],
  [
    'text',
    [
      tap,
      turnRight,
      [
        [150, 125],
        [170, 140],
      ],
    ],
    [],
  ],
])('%s: what is shown while dragging remains, and comes back from the stored record', async (id, drags, box) => {
  // Traced for the pin: the quarter turn makes its seen box [125, 75, 175, 175], the move by (20,
  // 15) makes it [145, 90, 195, 190], and the corner pulled from (145, 190) to (135, 210) gives
  // [135, 90, 195, 210]. The circle needs no tap first, as one press both picks and moves it.
  const { engine, hand } = await open(id);
  for (const [from, to] of drags.slice(0, -1)) hand.drag(from, to);
  await redraw(engine);
  const [from, to] = drags.at(-1)!;
  hand.press(from);
  hand.move(to);
  const preview = findInk(engine.area.ctx, isAnything);
  // A figure that its mode can draw is taken out of the picture while it is edited; otherwise the
  // old shape would show beneath the preview.
  expect(findInk(engine.canvas.ctx, isOfMark).size).toBe(0);
  hand.release();
  // Leaving the tool ends the edit, which lets the mark be drawn in the picture again.
  engine.api.selectTool('move');
  await redraw(engine);
  const part = engine.api.getElementById(id)!;
  if (box.length) expect(boxOf(part)).toEqual(box);
  const final = findInk(engine.canvas.ctx, isOfMark);
  // Compared in one direction, because the preview also contains the frame and the handles. Were
  // the mark not drawn at all, 0 / 0 would give NaN and fail as well.
  expect([...final].filter((at) => preview.has(at)).length / final.size).toBeGreaterThan(0.98);

  const shown = engine.api.getScreenImage();
  const record = isMark(part) && part.getStruct();
  engine.api.removeElement([id]);
  engine.api.addElement(record as PartData);
  await vi.waitUntil(() => !engine.pictures!.isLoading());
  await redraw(engine);
  // Comparing beforehand makes a failure report a plain false instead of two whole images.
  expect(engine.api.getScreenImage() === shown).toBe(true);
});

test('one mark is edited at a time, the topmost under the pointer, until the user presses elsewhere', async () => {
  const { engine, ended, hand } = await open('arrow', 'circle');
  const edited = () =>
    engine.api
      .elements()
      .filter((part) => part.isAccessEdit())
      .map((part) => part.getId());
  const isOverlaid = () => findInk(engine.area.ctx, isAnything).size > 0;
  // (110, 105) is on the arrow's line and outside the circle, whose radius is 50 around (150,
  // 150). The next tap, at (150, 140), is inside the circle and 15 below the line; (350, 250) is
  // on neither.
  hand.drag([110, 105]);
  expect([edited(), ended]).toEqual([['arrow'], []]);
  hand.drag([150, 140]);
  // The end of an edit is reported even if the mark was just tapped and not changed.
  expect([edited(), ended]).toEqual([['circle'], ['arrow']]);
  hand.drag([350, 250]);
  await redraw(engine);
  expect([edited(), ended, isOverlaid()]).toEqual([[], ['arrow', 'circle'], false]);

  hand.drag([150, 140]);
  engine.api.removeElement(['circle']);
  // The removal is noticed when a drawing ends: the mode's figure is then no longer found by its
  // id, and its edit is ended. This accounts for the second 'circle' in `ended`, and the change of
  // tool for the last 'arrow'.
  await redraw(engine);
  hand.drag([110, 105]);
  engine.api.selectTool('anno-box');
  expect([edited(), ended, isOverlaid()]).toEqual([[], ['arrow', 'circle', 'circle', 'arrow'], false]);
});

test('an arrow keeps its place, and stays in the picture', async () => {
  const { engine, hand } = await open('arrow');
  hand.drag([150, 120], [250, 220]);
  await redraw(engine);
  // A move by (100, 100) would have given [200, 200, 300, 250].
  expect(boxOf(engine.api.getElementById('arrow')!)).toEqual([100, 100, 200, 150]);
  expect(findInk(engine.canvas.ctx, isOfMark).size).toBeGreaterThan(100);
});

test('the frame follows the drawing when that is zoomed, and the handle under the pointer is marked', async () => {
  const { engine, hand } = await open('box');
  const colorAt = (x: number, y: number) => engine.area.ctx.getImageData(x, y, 1, 1).data.join();
  hand.drag([150, 100]);
  // The handle lies outside the corner (200, 150), so a pixel 5 further right and down is within
  // it. It is half-transparent black, and takes the opaque `groupEditColor` while the pointer is
  // over it.
  expect(colorAt(205, 155)).toBe('0,0,0,128');
  hand.move([205, 155]);
  expect(colorAt(205, 155)).toBe('255,255,0,255');
  hand.move([150, 120]);
  expect(colorAt(205, 155)).toBe('0,0,0,128');

  hand.turnWheel();
  // The start of scaling clears the overlay at once; the frame returns when scaling stops, hence
  // the wait below.
  expect(findInk(engine.area.ctx, isAnything).size).toBe(0);
  const { canvas } = engine;
  // A function, because the corner's place on the screen changes while the zoom runs and each
  // check needs the current one.
  const handle = () => canvas.getRetransformedPoint(200, 150);
  await vi.waitUntil(() => colorAt(Math.round(handle().x) + 5, Math.round(handle().y) + 5) === '0,0,0,128');
  const { x, y } = handle();
  // Pointers work in screen pixels, so the target (240, 180) of the drawing is converted at the
  // new zoom.
  const to = canvas.getRetransformedPoint(240, 180);
  hand.drag([x, y], [to.x, to.y]);
  expect(boxOf(engine.api.getElementById('box')!)).toEqual([100, 100, 240, 180]);
});

test('a pinch that begins on a mark changes nothing', async () => {
  const { engine } = await open('box');
  const finger = testHand(engine, { pointerType: 'touch' });
  finger.drag([150, 110]);
  finger.press([150, 110]);
  finger.move([162, 110]);
  // The second finger turns the first one's drag by 12 into a pinch, so the box must be back in
  // its old place.
  testHand(engine, { pointerType: 'touch', pointerId: 2 }).drag([350, 250]);
  finger.release();
  expect(boxOf(engine.api.getElementById('box')!)).toEqual([100, 100, 200, 150]);
});
