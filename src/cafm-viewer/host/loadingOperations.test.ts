import { expect, test, vi } from 'vitest';
import { openTestHost } from './openTestHost.testing';

const MANIFEST = '/floor/manifest.json';

test.each([
  ['the folder', '/floor', undefined, undefined, 'desk detector hall office'],
  ['its manifest, with empty lists', '/floor/Manifest.JSON', [], [], 'desk detector hall office'],
  ['one layer and one group', '/floor/manifest.xml', ['walls'], ['desks'], 'desk'],
])('opens %s', async (_, url, layers, groups, objects) => {
  const { cafm, viewer, engine, asked } = openTestHost();
  const heard: string[] = [];
  viewer.onDocumentLoadComplete = (isLoaded) => heard.push(`manifest ${isLoaded}`);
  viewer.onDocumentRenderComplete = () => heard.push('drawn');
  const loaded = viewer.LoadDrawing(url, layers, groups);
  loaded.then(() => heard.push('settled'));
  await vi.waitUntil(() => loaded.isResulted);
  expect([loaded.isDone, ...heard]).toEqual([true, 'manifest true', 'drawn', 'settled']);
  expect(asked[0]).toBe(MANIFEST);
  expect(asked).toHaveLength(layers?.length ? 3 : 5);

  const shown = cafm.helpers.getAllObjects().filter((figure) => figure.canDraw());
  expect(
    shown
      .map((figure) => figure.objectId())
      .toSorted()
      .join(' '),
  ).toBe(objects);
  expect(engine.api.elements().filter((part) => part.canDraw()).length).toBe(layers?.length ? 3 : 7);
});

test('the selectable objects lie over the others, and all have the properties of the manifest', async () => {
  const { cafm, viewer } = openTestHost();
  await viewer.LoadDrawing('/floor');
  const objects = cafm.helpers.getAllObjects();
  expect(objects.map((figure) => figure.objectId())).toEqual(['hall', 'office', 'desk', 'detector']);
  expect(objects.map((figure) => figure.customProps()?.[0]?.value)).toEqual(['0', '2', '3', '1']);
});
