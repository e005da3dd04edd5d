/*
 * Checks how marks and free objects are added when their pictures come late, fail or are no longer
 * wanted. The engine's picture loader is replaced by one that notes each address and answers when
 * the test says so. Thus a test can look at the state between the request for a picture and its
 * arrival.
 */
import { expect, test, vi } from 'vitest';
import type { ImageNode } from '~/kernel/images/ImageLoader';
import type { ShapeRecord } from './CafmHost';
import { openTestHost } from './openTestHost.testing';

const styles = { strokeStyle: 'rgb(255,0,0)', lineWidth: 2 };

const shape = (id: string, name: string) => {
  const points = [
    { x: 20, y: 20 },
    { x: 60, y: 80 },
  ];
  return { id, name, points, styles } as ShapeRecord;
};

function pin(id: string, imageUrl: string) {
  const corner = { x: 100, y: 100 };
  const bounds = { 'left-top': corner, 'right-bottom': { x: 128, y: 142 } };
  return { id, name: 'anno-image', points: [corner], imageUrl, w: 28, h: 42, bounds, styles } as ShapeRecord;
}

/** The pictures come when the test says so. */
function open() {
  const { viewer, engine } = openTestHost();
  const asked: string[] = [];
  const answers = new Map<string, (isFailed: boolean) => void>();
  vi.spyOn(engine.pictures!, 'load').mockImplementation((path, callback) => {
    const address = path as string;
    asked.push(address);
    answers.set(address, (isFailed) => callback(isFailed, { img: new Image() } as ImageNode));
  });
  // Waits until the picture has been asked for and answers once. The answer is then forgotten, so
  // a second one for the same address needs a new request.
  const answer = async (address: string, isFailed = false) => {
    await vi.waitUntil(() => answers.has(address));
    answers.get(address)!(isFailed);
    answers.delete(address);
  };
  const shown = () =>
    viewer
      .GetAllShapes()
      .map(({ id }) => id)
      .join(' ');
  return { viewer, engine, asked, answer, shown };
}

test('marks are added at once, those with pictures one after another, without the ones whose pictures are missing', async () => {
  const { viewer, asked, answer, shown } = open();
  const [failed, created] = [vi.fn(), vi.fn<(mark: ShapeRecord) => void>()];
  Object.assign(viewer, { OnError: failed, onShapeCreate: created });
  const records = [
    shape('box', 'anno-box'),
    pin('a', '/a'),
    pin('b', '/b'),
    pin('c', '/c'),
    shape('line', 'anno-line'),
  ];
  // A deep copy, to prove at the end that adding marks does not change the host's own records.
  const before = structuredClone(records);
  // Spread over a good record, this replaces its points with something that is not a list.
  const odd = { points: 7 } as object;
  const broken = [
    null,
    { name: 'anno-box' },
    { ...shape('x', 'anno-line'), ...odd },
    { ...pin('y', '/y'), ...odd },
    { ...pin('z', '/z'), points: [] },
  ];
  const added = viewer.AddShapes([...(broken as ShapeRecord[]), ...records]);
  // Marks without pictures are there as soon as the call returns. Only the first picture is asked
  // for, since the next one waits its turn, and the broken records ask for none.
  expect([shown(), asked]).toEqual(['box line', ['/a']]);
  await answer('/a');
  await answer('/b', true);
  // The failed picture does not end the work, because the third is still to come. The mark `a`
  // stands before `line`, as in the given list, although it was added later.
  expect([shown(), added.isResulted]).toEqual(['box a line', false]);
  await answer('/c');
  await added;
  expect(shown()).toBe('box a c line');
  // The host hears of the marks in the order in which they were really added, which differs from
  // their order in the drawing.
  expect(created.mock.calls.map(([{ id }]) => id)).toEqual(['box', 'line', 'a', 'c']);
  // Only the missing picture is reported. The broken records are left out without an error.
  expect(failed.mock.calls).toEqual([[53, "Couldn't load image for image-annotation"]]);
  expect(records).toEqual(before);
});

// The last value tells whether the call fails. A mark taken back by the host is no failure, but a
// new drawing or a stopped viewer rejects the call.
test.each<[string, (opened: ReturnType<typeof open>) => void, boolean]>([
  ['the host has removed it', ({ viewer }) => void viewer.ClearShapes('late'), false],
  ['another drawing is loaded', ({ viewer }) => void viewer.LoadDrawing('/floor'), true],
  ['the viewer has been stopped', ({ engine }) => engine.stop(), true],
])('a pin whose picture comes late is not added when %s', async (_, act, isFail) => {
  const opened = open();
  const added = opened.viewer.AddShapes(pin('late', '/late'));
  // The picture must have been asked for first, so that the act falls between request and answer.
  await vi.waitUntil(() => opened.asked.length);
  act(opened);
  await opened.answer('/late');
  await vi.waitUntil(() => added.isResulted);
  expect([opened.shown(), added.isFail]).toEqual(['', isFail]);
});

test('free objects do not wait for their pictures', async () => {
  const { viewer, asked, answer, shown } = open();
  await viewer.AddObjects(pin('a', '/a'), pin('b', '/b'), shape('box', 'anno-box'));
  // Adding has already settled with no picture there, and both were asked for together. Pins added
  // by AddShapes would come one by one.
  expect([shown(), asked]).toEqual(['box', ['/a', '/b']]);
  // The second picture may come before the first, and its object appears without waiting for the
  // other.
  await answer('/b');
  await vi.waitUntil(() => shown() === 'box b');
  await viewer.ClearObjects('b');
  expect(shown()).toBe('box');
});
