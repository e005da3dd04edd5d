import { expect, test } from 'vitest';
import { BasePartClass } from '../parts/BasePartClass';
import { startTestEngine } from '../testEngine.testing';

test('layers are shown by group and name, also those that only figures know', async () => {
  const engine = startTestEngine();
  const { layers, elements } = engine;
  const make = (layerGroup: string, layerName: string) => new BasePartClass(engine, {}, { layerGroup, layerName });
  elements.setElements([make('drawings', 'A'), make('drawings', 'b'), make('drawings', 'C'), make('pins', 'A')]);
  layers.addLayer('drawings', 'A');
  layers.addLayer('drawings', 'b');
  const visible = () => elements.getElements().map((part) => part.canDraw());

  layers.hide('drawings');
  expect(visible()).toEqual([false, false, false, true]);
  expect([layers.isLayerVisible('drawings', 'A'), layers.isAllLayersInOneState(false)]).toEqual([false, false]);
  await new Promise<void>((resolve) => layers.show('drawings', ['A', 'C'], resolve));
  expect(visible()).toEqual([true, false, true, true]);
  expect(layers.isLayerVisible('drawings', 'A')).toBe(true);
});
