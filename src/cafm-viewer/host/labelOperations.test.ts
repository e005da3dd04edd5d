/*
 * Checks labels from the host's side: adding, replacing and clearing them by object id, and the
 * report after the user has moved one. The first test reads the label texts back from the engine's
 * elements, the second drags a label on the screen and compares the numbers given to the host.
 */
import { expect, test, vi } from 'vitest';
import { TextGroupClass } from '../objects/TextGroupClass';
import { testHand } from '~/drawing-core/testHand.testing';
import { openTestHost } from './openTestHost.testing';

const label = (ObjectID: string, Text: string) => ({ ObjectID, Lines: [{ Text, Size: 20 }] });

test('an object has one label, the first that is given; a later one replaces it', async () => {
  const { viewer, engine } = openTestHost();
  const loaded = (viewer.OnLabelsLoaded = vi.fn());
  const shown = () =>
    engine.api
      .elements()
      .filter((part) => part instanceof TextGroupClass)
      .map((part) => part.getStruct().texts[0]!.text)
      .join(', ');
  // Before a load there are no objects, and later the id is unknown. In both cases the call
  // settles without a label and without OnLabelsLoaded.
  await viewer.UpdateLabels(label('hall', 'too early'));
  await viewer.LoadDrawing('/floor');
  await viewer.UpdateLabels(label('unknown', 'lost'));
  expect([shown(), loaded.mock.calls.length]).toEqual(['', 0]);

  await viewer.UpdateLabels(label('hall', 'Hall'), label('hall', 'second'), label('desk', 'Desk'));
  await viewer.UpdateLabels([label('hall', 'New hall'), label('office', 'Office')]);
  // Two calls have found objects, so OnLabelsLoaded has come twice, however many labels each call
  // brought.
  expect([shown(), loaded.mock.calls.length]).toEqual(['Desk, New hall, Office', 2]);
  await viewer.ClearLabels('hall', 'desk', 'unknown');
  expect(shown()).toBe('Office');
  await viewer.ClearAllLabels();
  expect(shown()).toBe('');
});

test('the host is told where the user has put a label, and how large', async () => {
  const { viewer, engine } = openTestHost();
  const ended = (viewer.onLabelEditEnd = vi.fn());
  await viewer.LoadDrawing('/floor');
  await viewer.UpdateLabels({ ...label('hall', 'Hall'), Background: '#ff0000', BackOpacity: 40 });
  engine.api.zoom(100);
  await viewer.ZoomObjects(['hall']);
  viewer.CursorMode('LabelEdit');
  const { minx, maxx, miny, maxy } = engine.api.elements().at(-1)!.getScreenBounds();
  const [x, y] = [(minx + maxx) / 2, (miny + maxy) / 2];
  testHand(engine).drag([x, y], [x + 30, y + 15]);
  viewer.CursorMode('Pan');
  // The hand moves in screen pixels, but the host gets distances of the drawing. At a scale of 2,
  // a drag of 30 by 15 would be told as 15 by 7.5.
  const zoom = engine.scale.val;
  const numbers = [1, 30 / zoom, 15 / zoom].map((value) => expect.closeTo(value) as number);
  expect(ended.mock.calls).toEqual([['figure-hall', ...numbers, '#ff0000', 40]]);
});
