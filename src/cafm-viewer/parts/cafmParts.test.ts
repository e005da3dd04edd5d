import { expect, test } from 'vitest';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { cafmProfile } from '../engine/cafmProfile';

const RED = 0xff0000ff;

/** A red picture of 20 by 20 pixels, the lower half of whose first column is transparent. */
async function loadPicture(): Promise<HTMLImageElement> {
  const ctx = Object.assign(document.createElement('canvas'), { width: 20, height: 20 }).getContext('2d')!;
  ctx.fillStyle = '#f00';
  ctx.fillRect(0, 0, 20, 20);
  ctx.clearRect(0, 10, 1, 10);
  const image = Object.assign(new Image(), { src: ctx.canvas.toDataURL() });
  await image.decode();
  return image;
}

async function show(name: string, figure: object, params: PartParams = {}): Promise<[Engine, BasePartClass]> {
  const engine = startTestEngine({ profile: cafmProfile, width: 400, height: 400 });
  const part = engine.parts.make(name, figure, { ...params, drawSelection: true })!;
  engine.api.elements([part]);
  await new Promise<void>((resolve) => engine.api.redraw(resolve));
  return [engine, part];
}

function isRedAt({ canvas }: Engine, x: number, y: number): boolean {
  return new Uint32Array(canvas.ctx.getImageData(x, y, 1, 1).data.buffer)[0] === RED;
}

const isHitAt = ({ canvas }: Engine, part: BasePartClass, x: number, y: number) =>
  part.inSelectionArea({ ...canvas.getClip(x, y, 4), isSinglePoint: true });

test('a picture fills its bounds, and is hit where it is seen when it is turned', async () => {
  const bounds = { 'left-top': { x: 100, y: 180 }, 'right-bottom': { x: 300, y: 220 } };
  const places = [
    [110, 190],
    [200, 110],
    [190, 290],
    [200, 240],
  ] as const;
  const seen = async (angle: number) => {
    const [engine, part] = await show('image', { bounds, angle }, { image: await loadPicture() });
    return places.map(([x, y]) => [isRedAt(engine, x, y), isHitAt(engine, part, x, y)]);
  };
  const [yes, no] = [
    [true, true],
    [false, false],
  ];
  expect(await seen(0)).toEqual([yes, no, no, no]);
  expect(await seen(Math.PI / 2)).toEqual([no, yes, yes, yes]);
});

test('nobody can pick or remove the texts of a drawing; a turned one keeps its box, and is hit along its line', async () => {
  const font = { name: 'Arial', size: 40 };
  const text = { id: 'room', text: 'Meeting room', position: { x: 80, y: 200 }, font };
  const [engine, part] = await show('text', text, { layerGroup: 'drawings' });
  engine.api.removeElement(['room']);
  expect(engine.api.isElementExist('room')).toBe(true);

  const [, turned] = await show('text', { ...text, id: 'turned', angle: Math.PI / 2 }, { layerGroup: 'drawings' });
  expect(turned.getBoundingBox()).toEqual(part.getBoundingBox());
  const { minx, maxx, miny, maxy } = part.getBoundingBox();
  const [x, y] = [(minx + maxx) / 2, (miny + maxy) / 2];
  expect([isHitAt(engine, part, minx + 5, y), isHitAt(engine, turned, minx + 5, y)]).toEqual([true, false]);
  expect([isHitAt(engine, part, x, y + 80), isHitAt(engine, turned, x, y + 80)]).toEqual([false, true]);
});
