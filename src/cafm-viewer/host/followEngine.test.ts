/*
 * Drives a real engine with a simulated hand and checks which handlers of the host are called, in
 * which order and with which values. The helper opens the test floor, records handler calls in one
 * list and hands that list out piece by piece. Each test acts through the pointer, the cursor mode
 * or the engine's selection, then compares what was heard since the last look.
 */
import { expect, test } from 'vitest';
import { testHand } from '~/drawing-core/testHand.testing';
import { openTestHost } from './openTestHost.testing';

async function openFloor() {
  const host = openTestHost();
  const { viewer, engine } = host;
  await viewer.LoadDrawing('/floor');
  const heard: unknown[][] = [];
  const names = ['OnSelect', 'OnDeselect', 'OnOver', 'OnClickObject', 'OnDblClickObject', 'OnError'] as const;
  // The recording handlers are set after the load, so nothing that the first load reports is in
  // the list.
  for (const name of names) Object.assign(viewer, { [name]: (...values: unknown[]) => heard.push([name, ...values]) });
  const hand = testHand(engine);
  /** The middle of an object on the screen. */
  const placeOf = (id: string): [number, number] => {
    const { minx, miny, w, h } = engine.api.getElementById(`figure-${id}`)!.getScreenBounds();
    return [minx + w / 2, miny + h / 2];
  };
  // Taking empties the list in place, because the handlers go on pushing into the same array. Each
  // expectation therefore sees only the calls since the one before.
  return { ...host, hand, placeOf, take: () => heard.splice(0) };
}

test('the host hears of objects by their own ids', async () => {
  const { viewer, engine, hand, placeOf, take } = await openFloor();
  viewer.CursorMode('Select');
  hand.drag(placeOf('office'));
  expect(take()).toEqual([
    ['OnClickObject', 'office', 340, 140],
    ['OnSelect', ['office']],
  ]);
  engine.api.selectElements(['figure-desk', 'figure-office']);
  // The office was selected by the tap. Adding the desk reports just the desk, and narrowing the
  // selection to the desk reports just the office as left.
  engine.api.selectElements('figure-desk');
  expect(take()).toEqual([
    ['OnSelect', ['desk']],
    ['OnDeselect', ['office']],
  ]);
});

test('the host hears what is under the pointer, and of taps only while the user selects', async () => {
  const { viewer, hand, placeOf, take } = await openFloor();
  // No select tool is chosen yet, so the tap finds no object and only the hovering is heard.
  hand.drag(placeOf('desk'));
  expect(take()).toEqual([['OnOver', 'desk']]);
  viewer.CursorMode('Select');
  hand.move(placeOf('office'));
  hand.move([1, 1]);
  // The second move over empty ground stays silent, because what is under the pointer is still
  // null.
  hand.move([2, 2]);
  expect(take()).toEqual([
    ['OnOver', 'office'],
    ['OnOver', null],
  ]);
  hand.drag(placeOf('hall'));
  // The second tap at the same place also counts as a double tap, which is told before its click.
  // The hall is selected already, so OnSelect does not come again.
  hand.drag(placeOf('hall'));
  expect(take().map(([name]) => name)).toEqual(['OnClickObject', 'OnSelect', 'OnDblClickObject', 'OnClickObject']);
});

test('an object under the pointer is left when its drawing goes', async () => {
  const { viewer, hand, placeOf, take } = await openFloor();
  viewer.CursorMode('Select');
  hand.move(placeOf('desk'));
  await viewer.LoadDrawing('/floor');
  // The single null comes from the end of the old drawing. This move over empty ground must not
  // add another.
  hand.move([1, 1]);
  hand.move(placeOf('desk'));
  expect(take()).toEqual([
    ['OnOver', 'desk'],
    ['OnOver', null],
    ['OnOver', 'desk'],
  ]);
});

test('what was selected when the viewer stopped is new to the host in the next run', async () => {
  const { cafm, viewer, element, engine, take } = await openFloor();
  engine.api.selectElements('figure-desk');
  engine.stop();
  cafm.initViewer(element);
  await viewer.LoadDrawing('/floor');
  // Drops what the first run reported, so that only the selection of the second run is compared.
  take();
  engine.api.selectElements('figure-desk');
  expect(take()).toEqual([['OnSelect', ['desk']]]);
});

test('every mark that comes to the drawing is told with its record, and a picture needs its address', async () => {
  const { viewer, hand, take } = await openFloor();
  const shapes: unknown[] = [];
  viewer.onShapeCreate = ({ name, points }) => shapes.push([name, points!.length]);
  viewer.CursorMode('DrawLine');
  viewer.CursorMode('DrawImage', {});
  expect(take()).toEqual([['OnError', 1, 'Not defined "imageUrl" parameter for image annotation']]);
  // The refused image tool has left the line tool in place, so this drag still draws a line.
  hand.drag([100, 200], [150, 250]);
  expect(shapes).toEqual([['anno-line', 2]]);
});
