/*
 * Checks what `cafmProfile` makes of an engine: how marks are stacked, whether partial drawings
 * match full ones, what is hovered, selected and tapped, how a stop reaches those who wait, and
 * which components hosts can reach by name. Most tests fill the engine with `openRooms()`, whose
 * four figures overlap, and add records from `mark()`. `list()` then gives the ids from the lowest
 * figure to the topmost, which is how the expected orders read.
 */
import { expect, test, vi } from 'vitest';
import { makeRandom } from '~/drawing-core/samplePlan.testing';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import type { Engine } from '~/drawing-core/engine/Engine';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { PartData, PathFigureData } from '~/drawing-core/parts/FigureData';
import { planProfile } from '~/viewer/planProfile';
import type { CafmObjectRecord } from '../objects/CafmObjectClass';
import { cafmProfile } from './cafmProfile';
import { CafmHostEvents } from './CafmHostEvents';
import { getRegistered } from './getRegistered';

const open = (options = {}) => startTestEngine({ profile: cafmProfile, ...options });

const square = (x: number, y: number, size: number, color: string): PathFigureData => ({
  parameters: { color },
  components: [
    { type: 'MOVE_TO', point: { x, y } },
    { type: 'LINE_TO', point: { x: x + size, y } },
    { type: 'LINE_TO', point: { x: x + size, y: y + size } },
    { type: 'LINE_TO', point: { x, y: y + size } },
    { type: 'LINE_TO', point: { x, y } },
  ],
});

/** A drawing of a wall, a room, a selectable room, and another wall. */
function openRooms(engine: Engine): void {
  // Walls reach from 10 to 210 and rooms from 30 to 180 on both axes, so a point such as (100,
  // 100) hits all four figures.
  const wall = (id: string) => engine.parts.make('figure', { id, ...square(10, 10, 200, '#00f') } as PartData)!;
  const room = (id: string, type?: string) =>
    engine.parts.make('defObject', { id, type, ...square(30, 30, 150, '#080') } as CafmObjectRecord)!;
  // The desk is the first selectable object, so `objectIndex()` becomes 2, the place where filled
  // marks are put in.
  const parts = [wall('wall'), room('room'), room('desk', 'Selectable Object'), wall('door')];
  engine.api.elements(parts);
  // Line marks are not placed below this position, so they come after 'door', the last figure of
  // the drawing.
  engine.api.reindexPosition(parts.length);
}

const mark = (id: string, kind: string, from = 20, to = 60) => ({
  id,
  name: `anno-${kind}`,
  points: [
    { x: from, y: from },
    { x: to, y: to },
  ],
  styles: { strokeStyle: '#f00', fillStyle: '#f00', lineWidth: 2 },
});

const list = (engine: Engine) =>
  engine.api
    .elements()
    .map((part) => part.getId())
    .join(' ');

test('marks lie by their kind, filled ones under the selectable objects, whatever the order of adding', () => {
  const engine = open();
  const added = vi.fn(() => {});
  engine.api.on(CafmHostEvents.markAdded, added);
  openRooms(engine);
  engine.api.addElement([mark('pen', 'pen'), mark('line', 'line'), mark('arrow', 'arrow')]);
  engine.api.addElement(mark('box', 'box'));
  engine.api.addElement([mark('line2', 'line'), mark('box2', 'box'), mark('cloud', 'cloud')]);
  // Filled marks go in at index 2, so box2, added later, lies below box. The others follow the
  // order of kinds: cloud goes under arrow, and line2 over line but under pen.
  const all = 'wall room box2 box desk door cloud arrow line line2 pen';
  expect(list(engine)).toBe(all);
  // One call for each `addElement`, not for each of the six marks, as just the first mark of a
  // batch is announced.
  expect(added).toHaveBeenCalledTimes(3);

  const dynamic: string[] = [];
  engine.api.processDynamicElements((part) => dynamic.push(part.getId()));
  // The dynamic figures begin at the first filled mark, which leaves out the wall and the room.
  expect(dynamic.join(' ')).toBe('box2 box desk door cloud arrow line line2 pen');

  engine.api.removeElement(['box', 'line', 'room', 'wall']);
  // The wall and the room stay, although their ids were given too.
  expect(list(engine)).toBe('wall room box2 desk door cloud arrow line2 pen');
  engine.api.undo();
  // Undoing places the marks anew by kind, not at their old index: box now lies below box2, and
  // line above line2.
  expect(list(engine)).toBe('wall room box box2 desk door cloud arrow line2 line pen');
});

test('whatever marks come and go, the picture is that of a new drawing', async () => {
  const engine = open();
  openRooms(engine);
  await engine.api.fitToScreen();
  const random = makeRandom(5);
  const kinds = ['box', 'line', 'pen', 'circle', 'cloud', 'arrow'];
  for (let step = 0; step < 40; step++) {
    const [from, to] = [random() * 200, random() * 200];
    if (random() < 0.7) engine.api.addElement(mark(`m${step}`, kinds[step % kinds.length]!, from, to));
    else engine.api.removeElement([`m${Math.floor(random() * step)}`]);
    // Waits in about three of ten steps, so that the other changes can pile up or arrive while a
    // drawing is under way.
    if (random() < 0.3) await vi.waitUntil(() => !engine.api.isDrawing());
  }
  await vi.waitUntil(() => !engine.api.isDrawing());
  const shown = engine.api.getScreenImage();
  // A full redraw gives the picture to compare with; the one shown before was built up from the
  // separate changes.
  await new Promise<void>((resolve) => engine.api.redraw(resolve));
  expect(engine.api.getScreenImage()).toBe(shown);
});

test('a thick line goes on from tile to tile', async () => {
  const engine = open({ width: 700 });
  openRooms(engine);
  engine.api.addElement({
    ...mark('box', 'box', 100, 505),
    styles: { strokeStyle: '#f00', lineWidth: 30 },
  } as PartData);
  await new Promise<void>((resolve) => engine.api.redraw(resolve));
  const { density, ctx } = engine.canvas;
  // The right side of the box is at x = 505 and its line is 30 wide, covering 490 to 520, so 517
  // must be red. Image data is in device pixels, hence the density.
  expect([...ctx.getImageData(517 * density, 200 * density, 1, 1).data]).toEqual([255, 0, 0, 255]);
});

test('of a pile the topmost counts', () => {
  const engine = open({ useSelectLastElement: true });
  openRooms(engine);
  engine.mouse.x = engine.mouse.y = 100;
  engine.hover.hover();
  // Hovering lists the whole pile from the top. Selecting takes the desk alone, though the wall
  // 'door' lies above it.
  expect(engine.hover.getHovered().map((part) => part.getId())).toEqual(['door', 'desk', 'room', 'wall']);
  engine.selection.selectElementsByClip({ ...engine.canvas.getClip(100, 100, 4), isSinglePoint: true });
  expect(engine.api.getSelectedElementsIds()).toEqual(['desk']);
});

test('a fit is exact; what waits for a drawing hears when the engine stops, and the engine for plans goes on', async () => {
  const [engine, plans] = [open({ width: 401, height: 301 }), startTestEngine({ profile: planProfile })];
  openRooms(engine);
  openRooms(plans);
  await engine.api.fitToScreen();
  // The drawing reaches from 10 to 210, so its middle is (110, 110). In a view of 401 by 301 it
  // has to be at the half pixel (200.5, 150.5); a rounded middle would miss it.
  expect(engine.canvas.getTransformedPoint(200.5, 150.5)).toEqual({ x: 110, y: 110 });

  const [cut, drawn] = [engine.api.fitToScreen(), plans.api.fitToScreen()];
  engine.api.stop();
  // The fit that was cut short must settle as well, or this would wait forever.
  await Promise.all([cut, drawn]);
  expect([cut.isFail, drawn.isFail]).toEqual([true, false]);
  // The other engine's fit was completed and enlarged its drawing.
  expect(plans.scale.val).toBeGreaterThan(1);
});

test('hosts find the components by name, and add their own', () => {
  const { api, elements, config } = open();
  // Lists the names whose component is missing, so a failure shows which they are.
  const missing = Object.entries(getRegistered(open())).filter(([, component]) => !component);
  expect(missing).toEqual([]);
  expect([api('elements-ctrl'), api('config')]).toEqual([elements, config]);
  const tools = (api('editor') as (name: string) => Engine['tools'] & Engine['tools']['create'])('tools');
  // Calling the tools as a function gives the same instance as `create()`, not a second tool.
  expect(tools('move')).toBe(tools.create('move'));
  const makeHoldOver = api('holdover') as (isNew: boolean) => HoldOver;
  expect(makeHoldOver(true)).toBeInstanceOf(HoldOver);
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  // A name that is taken is refused with an error and undefined; a new name is registered and its
  // value returned.
  expect([api('config', {}), api('guide', 1)]).toEqual([undefined, 1]);
  expect(error).toHaveBeenCalledTimes(1);
  error.mockRestore();
});

test('hosts zoom by the canvas, empty the drawing and are told once of an outdated name', () => {
  const engine = open();
  openRooms(engine);
  (engine.api('canvas') as Engine['zoomCtrl']).setZoom(250);
  expect(engine.api.zoom()).toBe(250);

  const moves = engine.api('move-ctrl') as Engine['scenario']['moves'];
  engine.scenario.startScaling();
  expect(moves.canWork()).toBe(false);
  // Dropping the drawing also ends the scaling that blocked moves.
  expect(moves.drop().canWork()).toBe(true);
  expect(engine.api.elements()).toEqual([]);

  const info = vi.spyOn(console, 'info').mockImplementation(() => {});
  const putEvents = engine.api('ev-storage') as Engine['bus']['putEvents'];
  // The same name gives the same object, and using it twice logs one notice.
  expect(putEvents('mouse')).toBe(putEvents('mouse'));
  expect(info).toHaveBeenCalledOnce();
  info.mockRestore();
});

test('the host hears which of its pins are tapped', () => {
  const engine = open({ tools: { defaultTool: 'move' }, tooltip: { tools: { move: true } } });
  const tapped = vi.fn<(figure: PartData) => void>();
  engine.api.on(CafmHostEvents.pinTapped, tapped);
  const pins = [100, 200].map((x) => {
    // Each pin is 28 wide, so they cover x from 100 to 128 and from 200 to 228. The taps at 110
    // and 210 hit one each, and the tap at 160 falls between them.
    const bounds = { 'left-top': { x, y: 100 }, 'right-bottom': { x: x + 28, y: 142 } };
    return engine.parts.make('image', { id: `pin-${x}`, name: 'anno-image', bounds } as PartData, {
      drawSelection: true,
    })!;
  });
  engine.elements.add(pins);
  const hand = testHand(engine);
  for (const x of [110, 160, 210]) hand.drag([x, 120]);
  expect(tapped.mock.calls.map(([{ id }]) => id)).toEqual(['pin-100', 'pin-200']);
});
