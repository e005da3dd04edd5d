import { expect, test, vi } from 'vitest';
import type { Engine } from '~/drawing-core/engine/Engine';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { cafmProfile } from '../engine/cafmProfile';
import type { CafmObjectClass, CafmObjectRecord } from './CafmObjectClass';
import type { LabelSpecification } from './LabelSpecification';
import type { TextGroupClass } from './TextGroupClass';

/** Shows a room from (100, 100) to (300, 200) on a drawing of the usual width. */
function open(record: Partial<CafmObjectRecord> = {}, drawingWidth = 3025): Engine {
  const engine = startTestEngine({ profile: cafmProfile });
  vi.spyOn(engine.loader, 'getManifestData').mockReturnValue({ formats: { html5: {} }, info: { width: drawingWidth } });
  const corners = [
    { x: 100, y: 100 },
    { x: 300, y: 200 },
  ];
  const components = corners.map((point) => ({ type: 'LINE_TO' as const, point }));
  engine.api.elements([engine.parts.make('defObject', { id: 'room', ...record, components } as CafmObjectRecord)!]);
  return engine;
}

function addLabel(engine: Engine, data: LabelSpecification): TextGroupClass {
  engine.api.addElement({ id: 'label', name: 'text-group', toFigId: 'room', data } as { id: string });
  return engine.api.getElementById('label') as TextGroupClass;
}

const middleOf = (label: TextGroupClass) => {
  const { minx, maxx, miny, maxy } = label.getBoundingBox();
  return [(minx + maxx) / 2, (miny + maxy) / 2].map((value) => Math.round(value * 100) / 100);
};

async function colorAt(engine: Engine, x: number, y: number): Promise<number> {
  await new Promise<void>((resolve) => engine.api.redraw(resolve));
  const { density, ctx } = engine.canvas;
  return ctx.getImageData(x * density, y * density, 1, 1).data[0]!;
}

const lines = [
  { Text: 'Meeting room', Size: 12 },
  { Text: '24 m²', Size: 24 },
  { Text: '101', Size: 12 },
];

test.each([
  ['the middle of the object', undefined, undefined, [200, 150]],
  ['its own place', '12.5|30', undefined, [12.5, 30]],
  ['an empty coordinate is 0', '|30', undefined, [0, 30]],
  ['a missing one is that of the middle', '12.5', undefined, [12.5, 150]],
  ['no number', 'left|30', undefined, [200, 30]],
  ['moved by the host', '12.5|30', [10, -10], [22.5, 20]],
] as const)('a label is centred on %s', (_, labelPosition, Position, middle) => {
  const label = addLabel(open({ labelPosition }), { Lines: lines, Position });
  expect(middleOf(label)).toEqual(middle);
  const [first, second, third] = label.getStruct().texts;
  expect(second!.position.y - first!.position.y).toBeCloseTo(first!.dimension.h);
  expect(third!.position.y - second!.position.y).toBeCloseTo(2 * first!.dimension.h);
});

test('texts grow with the drawing', () => {
  const label = addLabel(open({}, 6050), { Lines: lines, Scale: 2 });
  expect(label.getStruct().texts.map(({ font }) => font.size)).toEqual([48, 96, 48]);
});

test('a line appears at its zoom, over a background that is seen only with an opacity', async () => {
  const engine = open();
  // A full block covers the middle of its line.
  const block = { Text: '█', Size: 60, Font: 'monospace' };
  addLabel(engine, { Lines: [{ ...block, VisibleAt: 150 }], BackOpacity: 40 });
  expect(await colorAt(engine, 200, 150)).toBe(153);
  engine.canvas.setView(1.5, 100, 100);
  expect(await colorAt(engine, 150, 75)).toBe(0);
  engine.api.removeElement(['label']);
  addLabel(engine, { Lines: [{ ...block, VisibleAt: 200 }] });
  expect(await colorAt(engine, 150, 75)).toBe(255);
});

test('a label can be moved and scaled, also when its object has gone', () => {
  const engine = open({ labelPosition: '120|120' });
  const label = addLabel(engine, { Lines: lines });
  const { w, h } = label.getBoundingBox();
  engine.canvas.setView(2, 0, 0);
  for (const ratio of [2, 1]) {
    label.setDimensions(50, 60, ratio * w * 2, ratio * h * 2);
    const box = label.getBoundingBox();
    expect([box.minx, box.miny, box.w, box.h].map(Math.round)).toEqual([50, 60, w * ratio, h * ratio].map(Math.round));
    expect(label.getStruct().scale).toBeCloseTo(ratio);
    expect(label.getStruct().pos.x).toBeCloseTo(50 + (w * ratio) / 2 - 200);
    engine.api.elements([]);
  }
});

test('a label without an object is left out, the others are added', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const engine = open();
  const label = { name: 'text-group', data: { Lines: lines } };
  engine.api.addElement([
    { ...label, id: 'lost', toFigId: 'gone' } as { id: string },
    { ...label, id: 'kept', toFigId: 'room' } as { id: string },
  ]);
  expect([engine.api.isElementExist('lost'), engine.api.isElementExist('kept')]).toEqual([false, true]);
  error.mockRestore();
});

test('the properties of an object are complete texts', () => {
  const properties = [{ name: 'Area', value: '', native: { value: '12', dataType: 'double' }, nativeValue: 'x' }];
  const room = open({ properties, objId: 'R-101' }).api.getElementById('room') as CafmObjectClass;
  const area = { name: 'Area', category: '', nativeDataType: 'double', nativeValue: '12', value: '' };
  expect([room.objectId(), room.customProps()]).toEqual(['R-101', [area]]);
});
