/*
 * Checks that layers and objects can be loaded, unloaded, selected and zoomed to through the
 * host's operations. Most tests compare a short text of what is shown after each step, and making
 * that text also checks that the layers reported to hosts are the ones really drawn. Later tests
 * cover loads that are interrupted and hosts whose callbacks throw.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { openTestHost, testFloor } from './openTestHost.testing';

function open(files = {}) {
  const opened = openTestHost({ files });
  const { cafm, viewer, engine } = opened;
  /** The layers that hosts are told of and that are drawn, and the objects that are drawn. */
  const shown = () => {
    const drawn = engine.api.elements().filter((part) => part.canDraw());
    // Figures of objects have layers too, so only the parts in the group `drawings` count here.
    const layers = new Set(drawn.filter((part) => part.propLayerGroup() === 'drawings').map((p) => p.propLayerName()));
    const told = viewer.GetLayers().filter((name) => viewer.IsLoaded(name));
    // Runs at each call of `shown`, so every comparison also proves that `IsLoaded` agrees with
    // the drawing.
    expect([...layers].toSorted()).toEqual(told.toSorted());
    const objects = cafm.helpers.getAllObjects().filter((figure) => drawn.includes(figure));
    // Layers stand before the bar and objects after it, as in `walls | desk`. Without layers the
    // text starts with a space.
    return `${told.join(' ')} | ${objects.map((figure) => figure.objectId()).join(' ')}`;
  };
  return { ...opened, shown };
}

test('layers come and go', async () => {
  const { viewer, shown, asked } = open();
  await viewer.LoadDrawing('/floor', ['walls'], ['desks']);
  expect(shown()).toBe('walls | desk');
  // Emptied in place, because requests are recorded in this same array.
  asked.length = 0;
  await viewer.LoadLayers('doors');
  // Only the file of the doors is requested. What is already loaded is not fetched again.
  expect([shown(), asked]).toEqual(['walls doors | desk', ['/floor/html5/drawing-1']]);
  // Without names nothing is unloaded. Removing everything takes `UnLoadAllLayers`.
  await viewer.UnLoadLayers();
  await viewer.UnLoadLayers(['walls', 'unknown']);
  expect(shown()).toBe('doors | desk');
  await viewer.UnLoadAllLayers();
  expect(shown()).toBe(' | desk');
  await viewer.LoadAllLayers();
  expect(shown()).toBe('walls doors | desk');
});

test('objects come and go, by their ids and groups', async () => {
  const { viewer, shown } = open();
  await viewer.LoadDrawing('/floor', ['walls'], ['desks']);
  await viewer.LoadObjects(['hall']);
  // The order is that of the drawing, not of loading: `hall` comes first though it was loaded
  // last.
  expect(shown()).toBe('walls | hall desk');
  await viewer.LoadObjects(undefined, ['rooms']);
  expect(shown()).toBe('walls | hall office desk detector');
  // A group that matches nothing removes nothing. It must not be taken for a call without any
  // filter, which means all objects.
  await viewer.UnLoadObjects(undefined, ['unknown']);
  // Ids and groups add up: `office` goes by its id and `desk` by its group.
  await viewer.UnLoadObjects(['office'], ['desks']);
  expect(shown()).toBe('walls | hall detector');
  await viewer.UnLoadAllObjects();
  expect(shown()).toBe('walls | ');
  await viewer.LoadAllObjects();
  expect(shown()).toBe('walls | hall office desk detector');
  expect(viewer.GetObjectsProperties(['office', 'unknown'])).toMatchObject([
    { id: 'office', properties: [{ name: 'Area', value: '2' }] },
  ]);
});

test('names that are numbers in the manifest lead to their figures, and hosts get them as they stand', async () => {
  // The test floor is shared between tests, so a copy is changed.
  const manifest = structuredClone(testFloor['/floor/manifest.json']);
  // The casts bring numbers past the string types. Zero is falsy as well, so a check for a missing
  // name by truthiness would lose this layer.
  const [layer, group] = [0, 7] as unknown as [string, string];
  manifest.layers[0]!.name = layer;
  manifest.groups[0]!.name = group;
  const { cafm, viewer, engine } = open({
    '/floor/manifest.json': manifest,
    '/floor/html5/drawing-0': [{ ...testFloor['/floor/html5/drawing-0'][0], layerName: layer }],
    '/floor/html5/object-0': testFloor['/floor/html5/object-0'].map((record) => ({ ...record, group })),
  });
  const count = () => engine.api.elements().filter((part) => part.canDraw()).length;
  await viewer.LoadDrawing('/floor');
  expect([viewer.GetLayers(), viewer.GetGroupsNames(), count()]).toEqual([[0, 'doors'], [7, 'desks'], 7]);
  expect(cafm.helpers.filterFiguresByGroups(undefined, [group])).toHaveLength(3);
  await viewer.UnLoadLayers(layer);
  await viewer.UnLoadObjects(undefined, [group]);
  // Of the 7 parts, layer 0 accounts for 2 and group 7 for 3, which leaves 2. Loading the layer
  // again makes 4.
  expect([count(), viewer.IsLoaded(layer)]).toEqual([2, false]);
  await viewer.LoadLayers(layer);
  expect(count()).toBe(4);
});

test('what is unloaded while other parts are loading does not keep these away, nor their result open', async () => {
  // The promise's executor runs at once and replaces this empty function, so `answer` is ready
  // before it is called.
  let answer: (content: unknown) => void = () => {};
  const doors = new Promise<unknown>((resolve) => (answer = resolve));
  const { viewer, shown } = open({ '/floor/html5/drawing-1': doors });
  await viewer.LoadDrawing('/floor', ['walls'], ['desks']);
  // Not awaited, so that the walls are unloaded while the file of the doors is still pending.
  const loaded = viewer.LoadLayers('doors');
  await viewer.UnLoadLayers('walls');
  answer(testFloor['/floor/html5/drawing-1']);
  await loaded;
  expect(shown()).toBe('doors | desk');
});

test('a load whose files are all called off ends', async () => {
  // This file never arrives, so the load can end only by being called off.
  const { viewer, shown } = open({ '/floor/html5/drawing-1': new Promise(() => {}) });
  await viewer.LoadDrawing('/floor', ['walls'], ['desks']);
  const loaded = viewer.LoadLayers('doors');
  await viewer.UnLoadAllLayers();
  await loaded;
  expect(shown()).toBe(' | desk');
});

test('objects are selected and zoomed to by their own ids', async () => {
  const { viewer, engine } = open();
  await viewer.LoadDrawing('/floor');
  viewer.SelectObjects(['desk', 'hall', 'unknown']);
  // Selected ids come back in the order of the drawing, and the unknown id is dropped.
  expect([viewer.GetSelected(), engine.api.isScenarioSelect()]).toEqual([['hall', 'desk'], true]);
  // A list within the list is accepted too. The new selection replaces the old one, so `desk` is
  // gone.
  viewer.SelectObjects([['office', 'hall']] as unknown as string[]);
  expect(viewer.GetSelected()).toEqual(['hall', 'office']);
  viewer.ClearSelection();
  expect(viewer.GetSelected()).toEqual([]);

  await viewer.ZoomObjects(['office', 'unknown']);
  const { minx, maxx, miny, maxy } = engine.canvas.bbox;
  // The middle of the visible area has to lie on the office. The unknown id does not disturb this.
  expect([(minx + maxx) / 2, (miny + maxy) / 2].map(Math.round)).toEqual([340, 140]);
  engine.api.zoom(100);
  await viewer.ZoomIn('10');
  await viewer.ZoomOut(30);
  await viewer.ZoomIn('much');
  await viewer.ZoomObjects(['unknown']);
  // 100 + 10 - 30 = 80. The step `much` is no number and the last id is unknown, so neither
  // changes the zoom.
  expect(engine.api.zoom()).toBe(80);
  await viewer.ZoomExtents();
  expect(engine.api.zoom()).not.toBe(80);
  await viewer.resize(20, 15);
  await viewer.ZoomExtents();
  const small = engine.api.zoom();
  await viewer.ZoomOut(10);
  // In 20 by 15 pixels the drawing fits at less than 10 percent, so taking off 10 would go below
  // zero. The zoom stays as it is.
  expect([small < 10, engine.api.zoom()]).toEqual([true, small]);
  // Stopping the engine during a zoom has to make the pending result fail, not leave it open.
  const cut = viewer.ZoomIn(10);
  engine.stop();
  await vi.waitUntil(() => cut.isFail);
});

test('a host that fails at a result or a drawing does not keep others from theirs', async () => {
  const { viewer, engine } = open();
  await viewer.LoadDrawing('/floor');
  // Replaced so that the intended errors are recorded here and do not reach the test runner.
  const report = vi.spyOn(window, 'reportError').mockImplementation(() => {});
  onTestFinished(() => report.mockRestore());
  const failure = new Error('a mistake of the host');
  viewer.ZoomExtents().then(() => {
    throw failure;
  });
  engine.api.redraw(() => {
    throw failure;
  });
  // Has to settle although both callbacks before it throw.
  await viewer.ZoomExtents();
  // One report comes from the callback of the result and one from that of the drawing.
  expect(report.mock.calls).toEqual([[failure], [failure]]);
});
