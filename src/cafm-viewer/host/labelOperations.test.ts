import { expect, test, vi } from 'vitest';
import { TextGroupClass } from '../objects/TextGroupClass';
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
  await viewer.UpdateLabels(label('hall', 'too early'));
  await viewer.LoadDrawing('/floor');
  await viewer.UpdateLabels(label('unknown', 'lost'));
  expect([shown(), loaded.mock.calls.length]).toEqual(['', 0]);

  await viewer.UpdateLabels(label('hall', 'Hall'), label('hall', 'second'), label('desk', 'Desk'));
  await viewer.UpdateLabels([label('hall', 'New hall'), label('office', 'Office')]);
  expect([shown(), loaded.mock.calls.length]).toEqual(['Desk, New hall, Office', 2]);
  await viewer.ClearLabels('hall', 'desk', 'unknown');
  expect(shown()).toBe('Office');
  await viewer.ClearAllLabels();
  expect(shown()).toBe('');
});
