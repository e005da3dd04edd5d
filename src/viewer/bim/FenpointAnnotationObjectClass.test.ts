import { expect, test } from 'vitest';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';
import { planProfile } from '../planProfile';
import type { FenpointAnnotationObjectClass } from './FenpointAnnotationObjectClass';

function open(record: Partial<ObjectRecord>) {
  const engine = startTestEngine({ profile: planProfile, usePriorityHover: true });
  const corners = [
    [100, 100],
    [180, 100],
    [180, 140],
    [100, 140],
    [100, 100],
  ];
  const components = corners.map(([x, y], index) => ({ type: index ? 'LINE_TO' : 'MOVE_TO', point: { x, y } }));
  const object = engine.parts.make('defObject', { id: 'o', components, ...record } as ObjectRecord, {
    layerGroup: 'objects',
    layerName: 'Doors',
  }) as FenpointAnnotationObjectClass;
  engine.layers.addLayer('objects', 'Doors');
  engine.elements.setElements([object]);
  const setStatus = (status: string) => {
    object.status = status;
    engine.api.updateElement('o', {});
    return [object.propLayerNameFull(), object.getDrawParams().strokeStyle, object.canDraw()];
  };
  /** The color in the middle of the object. */
  const paint = (draw: () => void) => {
    engine.canvas.clearBuffer();
    draw();
    return [...engine.canvas.buffCtx.getImageData(140, 120, 1, 1).data.slice(0, 3)];
  };
  return { engine, object, setStatus, paint };
}

test('a status moves the object into its layer and colors it; taking it back returns it to its own', () => {
  const { engine, setStatus } = open({ type: 'Door' });
  expect(setStatus('accepted')).toEqual(['accepted', '#5dae4b', true]);
  engine.layers.hide('objects', 'completed');
  expect(setStatus('completed')).toEqual(['completed', '#f3d42c', false]);
  expect(setStatus('no-status')).toEqual(['Doors', 'transparent', true]);
});

const WHITE = [255, 255, 255];

test.each<[string, Partial<ObjectRecord>, number[], number[], number[]]>([
  ['a point', { type: '' }, WHITE, [127, 255, 127], [255, 127, 127]],
  ['a filled point', { type: '', parameters: { filled: true } }, [127, 255, 127], [127, 255, 127], [255, 127, 127]],
  ['an area', { type: 'Selectable Area' }, WHITE, [153, 255, 255], [255, 255, 153]],
  ['another object', { type: 'Door' }, WHITE, WHITE, WHITE],
])('%s is filled as it should be: usually, selected, hovered', (_, record, usual, selected, hovered) => {
  const { object, paint } = open(record);
  const near = (color: number[]) => color.map((value) => expect.closeTo(value, -0.6) as unknown);
  expect(paint(() => object.draw({}))).toEqual(near(usual));
  expect(paint(() => object.draw({ isSelection: true }))).toEqual(near(selected));
  expect(paint(() => object.onHover())).toEqual(near(hovered));
});
