import { expect, test, vi } from 'vitest';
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

test('a layer of added figures is switched without painting the sheet again', async () => {
  const engine = startTestEngine();
  const make = (layerGroup: string) => {
    const part = new BasePartClass(engine, {}, { layerGroup, layerName: 'A' });
    part.initBoundingBox([
      { x: 10, y: 10 },
      { x: 90, y: 90 },
    ]);
    return part;
  };
  const wall = make('drawings');
  const painted = vi.spyOn(wall, 'draw');
  engine.elements.setElements([wall]);
  await new Promise<void>((resolve) => engine.drawing.redraw(resolve));
  engine.elements.add(make('pins'));
  for (const group of ['pins', 'drawings']) {
    painted.mockClear();
    await new Promise<void>((resolve) => engine.layers.hide(group, 'A', resolve));
    await new Promise<void>((resolve) => engine.layers.show(group, 'A', resolve));
    expect(painted).toHaveBeenCalledTimes(group === 'pins' ? 0 : 1);
  }
});
