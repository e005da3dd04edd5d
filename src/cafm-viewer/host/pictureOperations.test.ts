/*
 * Checks how pictures of the drawing are sent, printed and saved through the host's operations.
 * Each test opens a host with a loaded floor, and the browser's fetch and window functions are
 * replaced where they would leave the page. Pictures are compared as data URLs, so a single
 * changed pixel is enough to fail.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { testHand } from '~/drawing-core/testHand.testing';
import type { ShapeRecord } from './CafmHost';
import { openTestHost } from './openTestHost.testing';

/**
 * OnError is set before the load, so failures while loading are recorded as well.
 */
async function open(imageSendingUrl?: string) {
  const opened = openTestHost({ imageSendingUrl });
  const failed = (opened.viewer.OnError = vi.fn());
  await opened.viewer.LoadDrawing('/floor');
  return { ...opened, failed };
}

function answerPosts(status: number) {
  const posts = vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('', { status }));
  onTestFinished(() => posts.mockRestore());
  return posts;
}

test('the whole drawing is sent in its own size, and the view stays as it is', async () => {
  const posts = answerPosts(200);
  const { viewer, engine } = await open('https://reports.example/pictures');
  await viewer.ZoomObjects(['desk']);
  // The view is zoomed to one object here, so it differs from the whole drawing that is sent next.
  const seen = viewer.SaveToPng();
  const sent = viewer.SendPng('a&b', 7)!;
  await sent;
  const [[address, request]] = posts.mock.calls as [[string, RequestInit]];
  // The ampersand in the id arrives as %26, because the query is encoded; unencoded, it would
  // start another parameter.
  expect([sent.isDone, address, request.method]).toEqual([
    true,
    'https://reports.example/pictures?id=a%26b&reportID=7',
    'POST',
  ]);
  // Waits for a new drawing of the screen, because a zoom that was not set back would only show
  // then.
  await new Promise<void>((resolve) => engine.api.redraw(resolve));
  expect(viewer.SaveToPng()).toBe(seen);

  // With this size and the whole drawing fitted, the screen must match the picture that was sent
  // earlier.
  await viewer.resize(1000, 600);
  await viewer.ZoomExtents();
  const picture = (request.body as FormData).get('data') as string;
  expect(`data:image/png;base64,${picture}` === viewer.SaveToPng()).toBe(true);
});

test.each([
  ['a refused picture', 'https://reports.example', 500, [1, 'The picture was not sent. Error: status 500']],
  ['no address', undefined, 200, [1, 'Not defined "imageSendingUrl" parameter']],
])('%s is a failure', async (_, address, status, message) => {
  answerPosts(status);
  const { viewer, failed } = await open(address);
  const sent = viewer.SendPng(1);
  // Without an address SendPng returns nothing and the wait ends at once; otherwise it lasts until
  // the refusal has come back.
  await vi.waitUntil(() => !sent || sent.isFail);
  expect(failed.mock.calls).toEqual([message]);
});

test('the picture on the screen is printed, unless the browser blocks the window', async () => {
  const { viewer, engine } = await open();
  const frame = document.body.appendChild(document.createElement('iframe'));
  onTestFinished(() => frame.remove());
  const page = frame.contentWindow!;
  const print = vi.spyOn(page, 'print').mockImplementation(() => {});
  // The first call to open plays a blocked window, the second hands out the page of the frame.
  const opening = vi.spyOn(window, 'open').mockReturnValueOnce(null).mockReturnValueOnce(page);
  viewer.PrintDrawing();
  viewer.PrintDrawing();
  await vi.waitUntil(() => print.mock.calls.length);
  expect(page.document.querySelector('img')!.src).toBe(viewer.SaveToPng());
  // A stopped engine has no screen picture, so no third window is opened and the count stays at 2.
  engine.stop();
  viewer.PrintDrawing();
  expect([opening.mock.calls.length, viewer.SaveToPng()]).toEqual([2, undefined]);
});

test('a mark that is being edited is in the picture, without its handles', async () => {
  const { viewer, engine } = await open();
  const corner = { x: 320, y: 120 };
  const font = { name: 'Arial', size: 30 };
  await viewer.AddShapes({ id: 'text', name: 'anno-text', text: 'Door', position: corner, font } as ShapeRecord);
  const seen = viewer.SaveToPng();
  viewer.CursorMode('LabelEdit');
  const { x, y } = engine.canvas.getRetransformedPoint(corner.x + 10, corner.y - 5);
  testHand(engine).drag([x, y]);
  await new Promise<void>((resolve) => engine.api.redraw(resolve));
  // The bare screen lacks the text while it is edited; SaveToPng paints it back and must equal the
  // picture from before.
  expect(engine.api.getScreenImage()).not.toBe(seen);
  expect(viewer.SaveToPng() === seen).toBe(true);
});
