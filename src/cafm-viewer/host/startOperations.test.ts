/*
 * Checks how the viewer is started in an element, how handlers of pages and elements are linked,
 * and how a resize behaves. The calls go through initViewer and wrapMethods, and the linked
 * handlers record who heard an event.
 */
import { expect, test, vi } from 'vitest';
import { openTestHost } from './openTestHost.testing';

test('the viewer starts where it is told to, with the size that it is given', () => {
  const { cafm, engine, element } = openTestHost({ width: '50%' });
  expect([element.style.width, element.style.height]).toEqual(['50%', '300px']);
  // An id with a colon and a space is no valid selector, but the options form looks it up as a
  // plain id.
  element.id = 'floor: 1';
  expect(cafm.initViewer({ id: 'floor: 1', height: '200px' })).toBe(element);
  // The second start names only a height, so the width from the first one stays.
  expect([element.style.width, element.style.height]).toEqual(['50%', '200px']);
  expect(cafm.initViewer('.fenpoint-container')).toBe(element);
  // A target that is not found returns undefined and leaves the engine in its former element.
  expect(cafm.initViewer({ id: 'nowhere' })).toBeUndefined();
  expect(engine.dom.getBaseElement()).toBe(element);
});

test('a page gets the drawing that it names, once it had the time to set its handlers', async () => {
  const ready = vi.fn();
  vi.stubGlobal('flashInterfaceIsAccessible', ready);
  const { viewer } = openTestHost({ documentUrl: '/floor' });
  const drawn = vi.fn();
  // Set after the start, yet still called, because the load waits for a timer and handlers are
  // looked up at each event.
  viewer.onDocumentRenderComplete = drawn;
  await vi.waitUntil(() => drawn.mock.calls.length);
  expect(ready).toHaveBeenCalled();
  vi.unstubAllGlobals();
});

test('only the last element is called, besides what hosts have asked for', () => {
  const { cafm, viewer: first } = openTestHost();
  const calls: string[] = [];
  const listen = <Target extends object>(target: Target, name: string) =>
    Object.assign(target, { OnOver: () => calls.push(name) });
  const page = {};
  cafm.wrapMethods(listen(page, 'page'));
  listen(first, 'first');
  const second = listen(document.createElement('div'), 'second');
  document.body.append(second);
  cafm.initViewer(second);
  cafm.events.OnOver(null);
  // The page was linked by wrapMethods and stays; the first element was let go when the second one
  // started.
  expect(calls).toEqual(['page', 'second']);
  expect(Object.keys(page)).toEqual(expect.arrayContaining(['LoadDrawing', 'fenPoint', 'resize']));
  expect(page).not.toHaveProperty('initViewer');

  listen(cafm.events, 'own');
  // Starting three times in the same element must still give one call for each event, not three.
  for (let time = 0; time < 3; time++) cafm.initViewer(first);
  cafm.events.OnOver(null);
  expect(calls.slice(2)).toEqual(['own', 'first']);
  second.remove();
});

test('a new size is drawn at once, and does no harm to a stopped viewer', async () => {
  const { engine, viewer, element } = openTestHost();
  await viewer.resize(200, '50%');
  expect([element.style.width, element.style.height]).toEqual(['200px', '50%']);
  expect(engine.offset.width).toBe(200);
  engine.stop();
  // After a stop nothing will be drawn, so the answer must be done already instead of waiting.
  expect(viewer.resize(300, 300).isDone).toBe(true);
});
