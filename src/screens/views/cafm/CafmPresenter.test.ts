/*
 * Runs CafmPresenter on a test host instead of a downloaded viewer, and checks which marks are
 * drawn and which are reported through onChange. Tests that need a drawing call begin first,
 * because it sets the host that the mocked loadCafm returns, and then show, which starts a
 * presenter. Loading goes on after show has resolved, so they wait with until before they look at
 * the drawing.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { CafmHost } from '~/cafm-viewer/host/CafmHost';
import { openTestHost, testFloor } from '~/cafm-viewer/host/openTestHost.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import { notify } from '~/kernel/ports/notify';
import { CAFM_ACTION } from './CAFM_ACTION';
import { type CafmMark, toMarks } from './CafmFormData';
import { CafmPresenter } from './CafmPresenter';
import { CafmUtils } from './CafmUtils';

/**
 * Read only when loadCafm is called, so begin can set it long after the mock has been registered.
 */
let host: CafmHost;
vi.mock('~/cafm-viewer/host/loadCafm', () => ({ loadCafm: async () => host }));

const styles = { strokeStyle: 'rgb(255,0,0)', fillStyle: 'rgb(255,0,0)', lineWidth: 2 };

/**
 * The point is the top left corner, and the bounds follow from the size: 200 + 28 = 228 and 200 +
 * 42 = 242.
 */
function pin(id: string, more: object = {}): CafmMark {
  const corner = { x: 200, y: 200 };
  const bounds = { 'left-top': corner, 'right-bottom': { x: 228, y: 242 } };
  const imageUrl = CafmUtils.PIN_PICTURE;
  return { id, name: 'anno-image', points: [corner], imageUrl, w: 28, h: 42, bounds, styles, ...more } as CafmMark;
}

/**
 * Two opposite corners, 100 wide and 50 high: box('b', 300, 150) reaches to 400, 200.
 */
const box = (id: string, x = 100, y = 100): CafmMark => {
  const points = [
    { x, y },
    { x: x + 100, y: y + 50 },
  ];
  return { id, name: 'anno-box', points, styles } as CafmMark;
};

/** The first drawing of a run waits for the workers. */
const until = (isTrue: () => boolean) => vi.waitUntil(isTrue);

/**
 * Keeps the order of the marks, unlike shown, which sorts the ids.
 */
const toIds = (marks: readonly CafmMark[]) => marks.map(({ id }) => id).join(' ');

function begin(files?: Record<string, unknown>) {
  const opened = openTestHost({ files });
  host = opened.cafm;
  Object.assign(window, { cafmFenPoint: host.fenPoint });
  const shown = () =>
    opened.viewer
      .GetAllShapes()
      .map(({ id }) => id!)
      .toSorted((a, b) => a.localeCompare(b))
      .join(' ');
  /** As a host: hands each change back. */
  async function show(marks: readonly CafmMark[]) {
    const element = document.createElement('div');
    element.style.cssText = 'position: fixed; inset: 0 auto auto 0; width: 400px; height: 300px';
    document.body.append(element);
    const presenter = new CafmPresenter();
    // The copy makes the returned marks new objects, so the presenter has to recognise them by
    // content, not by identity.
    const onChange = vi.fn((changed: readonly CafmMark[]) => presenter.setShapes(structuredClone(changed)));
    // Runs after a failed test as well. The test with two drawings has unmounted its presenters by
    // then, so unmount must bear a second call.
    onTestFinished(() => {
      presenter.unmount();
      element.remove();
    });
    await presenter.initialize('/floor', marks, element, { onChange });
    return { presenter, onChange, element };
  }
  return { ...opened, shown, show };
}

test('a new pin takes the place of the former one, and what belongs to it', async () => {
  const { show, shown, engine } = begin();
  const { presenter, onChange } = await show([box('a'), pin('old', { item: { id: 'pump' } }), box('b')]);
  await until(() => shown() === 'a b old');
  presenter.onClickAction(CAFM_ACTION.IMAGE);
  const hand = testHand(engine);
  // The whole press is repeated until a change is reported, so the test does not depend on the
  // first press placing a pin.
  await until(() => {
    hand.move([200, 100]);
    hand.press([200, 100]);
    hand.release();
    return onChange.mock.calls.length > 0;
  });
  const [changed] = onChange.mock.lastCall!;
  // The pin stays second, because the former one is swapped in place and not removed and appended.
  expect(changed.map(({ name }) => name)).toEqual(['anno-box', 'anno-image', 'anno-box']);
  expect(changed[1]).toMatchObject({ item: { id: 'pump' }, w: 28, h: 42 });
  expect(shown().split(' ')).toHaveLength(3);
  // Clearing the former pin must not report a second change: it has already left the presenter's
  // marks when the viewer reports its removal.
  expect(onChange).toHaveBeenCalledTimes(1);
});

test.each<[string, (presenter: CafmPresenter) => void]>([
  ['the button', (presenter) => presenter.deleteAnno()],
  ['the key', () => document.dispatchEvent(new KeyboardEvent('keyup', { keyCode: 46 } as KeyboardEventInit))],
])('%s deletes the selected marks, but neither rooms nor what is not drawn, or not yet', async (_, act) => {
  const { show, shown, engine, viewer } = begin();
  // The picture never arrives, so the pin 'late' stays among the marks without being drawn.
  vi.spyOn(engine.pictures!, 'load').mockImplementation(() => {});
  const odd = { id: 'odd', name: 'anno-box', points: [] } as unknown as CafmMark;
  const { presenter, onChange } = await show([pin('late'), box('a'), box('b'), odd]);
  await until(() => shown() === 'a b');
  viewer.SelectShapes(['b']);
  expect(presenter.position).not.toBeNull();
  act(presenter);
  // Only the removed ids are filtered out of the marks. A list rebuilt from what is drawn would
  // lose 'late' and 'odd'.
  expect(onChange.mock.calls.map(([marks]) => toIds(marks))).toEqual(['late a odd']);
  expect([shown(), presenter.position]).toEqual(['a', null]);
});

test('a polygon that is under way can be ended from outside, and then another one begins', async () => {
  const { show, engine } = begin();
  const { presenter, onChange } = await show([]);
  await until(() => presenter.isLoaded);
  presenter.onClickAction(CAFM_ACTION.POLYGON);
  const hand = testHand(engine);
  // The tool is chosen once for both rounds: finishDrawing switches to panning and back, which
  // ends the polygon and leaves the tool ready.
  for (const count of [1, 2]) {
    for (const spot of [
      [100, 100],
      [200, 100],
      [150, 200],
    ] as const) {
      hand.move(spot);
      hand.drag(spot);
    }
    presenter.finishDrawing();
    expect(onChange.mock.lastCall?.[0].map(({ name }) => name)).toEqual(Array(count).fill('anno-polygon'));
  }
  // No polygon is under way now, so switching the tool must not report anything.
  presenter.finishDrawing();
  expect(onChange).toHaveBeenCalledTimes(2);
});

test('a text that was entered after a touch is among the marks when the user saves at once', async () => {
  const { show, engine } = begin();
  const { presenter, onChange } = await show([]);
  await until(() => presenter.isLoaded);
  presenter.onClickAction(CAFM_ACTION.TEXT);
  // A touch makes the viewer ask for the text, which the presenter keeps as textRequest until it
  // is answered.
  testHand(engine, { pointerType: 'touch' }).drag([100, 100]);
  await until(() => Boolean(presenter.textRequest));
  // The press on the button of the dialog ends the drawing.
  presenter.finishDrawing();
  presenter.onEnterText('Pump');
  // The request is gone and the text tool is still selected, so this call does switch the tool,
  // and the text has to be reported by now.
  presenter.finishDrawing();
  expect(onChange.mock.lastCall?.[0]).toMatchObject([{ name: 'anno-text', text: 'Pump' }]);
});

test('marks that come page by page are only added, and others replace them', async () => {
  const { show, shown, viewer } = begin();
  const { presenter, onChange } = await show([]);
  const marks = Array.from({ length: 500 }, (_, index) => box(`${100 + index}`, index));
  await until(() => presenter.isLoaded);
  // Spied on after loading, so that only the calls of setShapes below are counted.
  const clear = vi.spyOn(viewer, 'ClearShapes');
  // Each list begins with the marks already drawn, so 200, 200 and 100 marks are added and nothing
  // is cleared.
  for (const count of [200, 400, 500]) presenter.setShapes(structuredClone(marks.slice(0, count)));
  expect([shown().split(' ').length, clear.mock.calls.length]).toEqual([500, 0]);
  // Begins with '101' where '100' was drawn, so all marks are cleared and these two are added.
  // Changes made by the host are not reported back through onChange.
  presenter.setShapes(marks.slice(1, 3));
  expect([shown(), onChange.mock.calls.length]).toEqual(['101 102', 0]);
});

test('a drawing gets the viewer back when the one that was opened over it is closed', async () => {
  const { show, shown, engine } = begin();
  const below = await show([box('below')]);
  await until(() => shown() === 'below');
  const above = await show([box('above')]);
  await until(() => shown() === 'above');
  // There is one viewer for both: opening the second drawing stops it for the first, which then
  // counts as not loaded.
  expect([below.presenter.isLoaded, above.presenter.isLoaded]).toEqual([false, true]);
  above.presenter.unmount();
  await until(() => shown() === 'below');
  expect(below.element.contains(engine.dom.getBaseElement())).toBe(true);
  below.presenter.unmount();
  // With no drawing left to hand the viewer to, it is stopped.
  expect(engine.isStopped()).toBe(true);
});

test.each([
  ['has no manifest', '/floor/manifest.json', ['error', 'viewer.error.noManifest']],
  ['lacks a file', '/floor/html5/drawing-1', ['error', 'viewer.error.noChunk']],
])('the user is told once that a drawing %s, and its marks stay', async (_, missing, notice) => {
  const notices = vi.fn();
  notify.fill(notices);
  // The undefined entry overrides the file of the test floor, so that it counts as missing.
  const { show } = begin({ ...testFloor, [missing]: undefined });
  const { presenter, onChange } = await show([box('a')]);
  await until(() => notices.mock.calls.length > 0);
  expect(notices.mock.calls).toEqual([notice]);
  // The marks are not reported as changed, so a host does not store an empty list after a failure.
  expect([presenter.isLoaded, onChange.mock.calls]).toEqual([false, []]);
});

test('a place without a pin gets one in the middle of its shapes', async () => {
  const { show, shown } = begin();
  const marks = [box('a', 0, 0), box('b', 300, 150)];
  await show(marks);
  await until(() => shown() === 'a b');
  const document = { id: 'floor', title: 'Floor 1' };
  // The boxes together cover 0 to 400 across and 0 to 200 down, so the middle is 200, 100.
  const { pin: made, shapes } = CafmUtils.toCafmFormData(marks, document);
  expect(made).toMatchObject({ points: [{ x: 200, y: 100 }], w: 28, h: 42, imageUrl: CafmUtils.PIN_PICTURE });
  expect(toIds(shapes)).toBe('a b');
  // A script has stored them without a pin.
  expect(toMarks({ shapes })).toEqual(shapes);
  // An existing pin is taken out of the list wherever it stands, and the shapes keep their order.
  const stored = CafmUtils.toCafmFormData([marks[0]!, pin('own'), marks[1]!], document);
  expect([stored.pin.id, toIds(stored.shapes), stored.document]).toEqual(['own', 'a b', document]);
});

test('a pin can have a color of the theme', () => {
  // The picture is a data URL, with the SVG in base64 after the comma.
  const svg = atob(CafmUtils.changePinColor('error.main').split(',')[1]!);
  expect(svg).not.toContain('#6B7280');
  // The name from the theme must have become a real CSS color, since an SVG cannot resolve
  // 'error.main'.
  expect(svg).toMatch(/fill="(#|rgb)[^"]+" stroke="#fff"/);
});
