/*
 * Loads the test floor in many ways and checks that each load settles once, with the right
 * handlers called before it. Files of the floor can be replaced by errors or by answers that never
 * come, which lets a test stop a load halfway. The other tests look at the order of the objects,
 * the progress text and handlers that throw.
 */
import { expect, test, vi } from 'vitest';
import { openTestHost, testFloor } from './openTestHost.testing';

const MANIFEST = '/floor/manifest.json';

test.each([
  ['the folder', '/floor', undefined, undefined, 'desk detector hall office'],
  ['its manifest, with empty lists', '/floor/Manifest.JSON', [], [], 'desk detector hall office'],
  ['one layer and one group', '/floor/manifest.xml', ['walls'], ['desks'], 'desk'],
])('opens %s', async (_, url, layers, groups, objects) => {
  const { cafm, viewer, engine, asked } = openTestHost();
  // The handlers and the result write to one list, so their order can be compared as well.
  const heard: string[] = [];
  viewer.onDocumentLoadComplete = (isLoaded) => heard.push(`manifest ${isLoaded}`);
  viewer.onDocumentRenderComplete = () => heard.push('drawn');
  const loaded = viewer.LoadDrawing(url, layers, groups);
  loaded.then(() => heard.push('settled'));
  await vi.waitUntil(() => loaded.isResulted);
  expect([loaded.isDone, ...heard]).toEqual([true, 'manifest true', 'drawn', 'settled']);
  // Whichever form of address was given, the folder is cut out of it and the JSON manifest is
  // asked for first.
  expect(asked[0]).toBe(MANIFEST);
  // The wish for one layer and one group needs three files, the whole floor five. Empty lists
  // count as no wish.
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
  // The rooms come first and the desk and the detector last, because what is drawn later lies on
  // top and can be tapped.
  expect(objects.map((figure) => figure.objectId())).toEqual(['hall', 'office', 'desk', 'detector']);
  // Properties are found by id and not by place: the office is second in the list but has the
  // value 2, and the detector is last but has 1.
  expect(objects.map((figure) => figure.customProps()?.[0]?.value)).toEqual(['0', '2', '3', '1']);
});

/**
 * An answer that never comes, so the load is still waiting when the test interferes.
 */
const later = new Promise(() => {});
const picture = { 'image-url': '/no.png', bounds: { 'left-top': { x: 0, y: 0 }, 'right-bottom': { x: 9, y: 9 } } };

// Each case gives the changed files, what happens right after the call, and all that is heard. A
// missing chunk still lets the rest be drawn, but its error is kept and rejects the load. A
// missing picture is ignored, and so is the error of layers wished for before the manifest has
// come.
test.each<[string, Parameters<typeof openTestHost>[0], (host: ReturnType<typeof openTestHost>) => void, unknown[]]>([
  [
    'no manifest',
    { files: { [MANIFEST]: undefined } },
    () => {},
    ['manifest false', '50 No manifest file', '1 Manifest load error. Input/output error.'],
  ],
  [
    'a missing chunk',
    { files: { '/floor/html5/drawing-1': { error: 'busy' } } },
    () => {},
    ['manifest true', 'drawn', '52 drawing-1'],
  ],
  [
    'a missing picture',
    { files: { '/floor/html5/drawing-1': [{ layerName: 'doors', figures: [picture] }] } },
    () => {},
    ['manifest true', 'drawn', 'done'],
  ],
  [
    'gaps in the manifest',
    { files: { [MANIFEST]: { ...testFloor[MANIFEST], layers: [null], objects: [null] } } },
    () => {},
    ['manifest true', 'drawn', 'done'],
  ],
  [
    'a wish for layers that comes too early',
    {},
    ({ viewer }) => void viewer.LoadLayers('walls'),
    ['manifest true', 'drawn', 'done'],
  ],
  [
    'a stop of the load',
    { files: { [MANIFEST]: later } },
    ({ engine }) => engine.loader.stopLoad(),
    ['54 the viewer was stopped'],
  ],
  [
    'a stop of the engine',
    { files: { [MANIFEST]: later } },
    ({ engine }) => engine.stop(),
    ['54 the viewer was stopped'],
  ],
  [
    'another drawing',
    { files: { '/floor/html5/drawing-1': later, '/other/manifest.json': later } },
    ({ viewer }) => void viewer.LoadDrawing('/other'),
    ['54 the viewer was stopped'],
  ],
])('a load settles once, also after %s', async (_, options, meanwhile, expected) => {
  const host = openTestHost(options);
  const { viewer } = host;
  const heard: string[] = [];
  viewer.OnError = (code, message) => heard.push(`${code} ${message}`);
  viewer.onDocumentLoadComplete = (isLoaded) => heard.push(`manifest ${isLoaded}`);
  viewer.onDocumentRenderComplete = () => heard.push('drawn');
  const loaded = viewer.LoadDrawing('/floor');
  // A plain function, because the result is read from `this`. A failure passes its code and
  // message, which are joined to a text such as "54 the viewer was stopped".
  loaded.then(function (values) {
    heard.push(this.isFail ? values.join(' ') : 'done');
  });
  // Runs in the same turn as LoadDrawing, so the load has begun but is not over.
  meanwhile(host);
  await vi.waitUntil(() => loaded.isResulted);
  // A second settling would show as one more entry. Without a manifest, the rejection with code 50
  // stands before OnError with code 1, because the load is rejected first.
  expect(heard).toEqual(expected);
});

test('the view tells how much has come, until the drawing is shown or given up', async () => {
  const { viewer, engine, element } = openTestHost({ files: { '/floor/html5/object-1': later } });
  const read = () => element.querySelector('.fenpoint-tq-text')?.textContent;
  void viewer.LoadDrawing('/floor');
  expect(read()).toBe('0%');
  // One file of objects never comes, so the progress stays at this value until the load is
  // stopped.
  await vi.waitFor(() => expect(read()).toBe('55%'));
  engine.loader.stopLoad();
  expect(read()).toBeUndefined();
  // This choice can finish without the file that never comes, so here the text has gone because
  // the drawing is shown.
  await viewer.LoadDrawing('/floor', ['walls'], ['rooms']);
  expect(read()).toBeUndefined();
});

test('a load also ends when the host fails in its own handlers', async () => {
  // Catches the errors that are reported to the window, so they can be counted and do not fail the
  // test run.
  const report = vi.spyOn(window, 'reportError').mockImplementation(() => {});
  const { viewer } = openTestHost();
  viewer.onDocumentLoadComplete = viewer.onDocumentRenderComplete = () => {
    throw new Error('the host is broken');
  };
  const loaded = viewer.LoadDrawing('/floor');
  await vi.waitUntil(() => loaded.isResulted);
  // Each of the two handlers has thrown once, and the load has still ended well.
  expect([loaded.isDone, report.mock.calls.length]).toEqual([true, 2]);
  report.mockRestore();
});
