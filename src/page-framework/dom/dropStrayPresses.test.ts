import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { dom } from './dom';
import { dropStrayPresses } from './dropStrayPresses';
import { kvclick } from './kvclick';

interface DevTools {
  send(method: 'Input.dispatchTouchEvent', event: object): Promise<void>;
}

const NAMES = ['first', 'second', 'third'] as const;
let heard: string[];
/** A drawing begins to draw on this event. */
let pointed: string[];
let find: (name: (typeof NAMES)[number]) => HTMLElement;

/** Three buttons side by side, at 0, 100 and 200 pixels. When one goes, the next takes its place. */
beforeEach(() => {
  kvclick.install();
  heard = [];
  pointed = [];
  const place = dom.parse('<div style="position: fixed; inset: 0; display: flex"></div>').appendTo(document.body);
  for (const name of NAMES) {
    dom
      .parse(`<button class="${name}" style="flex: none; width: 100px; height: 100px">${name}</button>`)
      .on('click', () => void heard.push(name))
      .on('pointerdown', () => void pointed.push(name))
      .appendTo(place);
  }
  find = (name) => place.find(`.${name}`)[0]!;
  onTestFinished(dropStrayPresses());
  onTestFinished(() => void place.remove());
});

/** `x` is a place in the window, which shows the test's page at four fifths of its size. */
async function tap(x: number, at: number): Promise<void> {
  const finger = cdp() as DevTools;
  for (const type of ['touchStart', 'touchEnd']) {
    const touchPoints = type === 'touchStart' ? [{ x, y: 50 }] : [];
    await finger.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: at / 1000 });
  }
}

test('a double click presses nothing that its first click has brought there, and switches only once', async () => {
  find('first').addEventListener('click', ({ target }) => (target as Element).remove());
  await userEvent.dblClick(find('first'));
  find('second').addEventListener('click', ({ target }) => ((target as Element).ariaPressed = 'true'));
  await userEvent.dblClick(find('second'));
  await userEvent.dblClick(find('third'));
  expect(heard).toEqual(['first', 'second', 'third', 'third']);
});

test.each([
  { pause: 300, x: 60, pressed: [] },
  { pause: 300, x: 150, pressed: ['third'] },
  { pause: 600, x: 60, pressed: ['second'] },
])('a tap on what goes, and another, which a busy phone hears late: %o', async ({ pause, x, pressed }) => {
  const start = Date.now();
  find('first').addEventListener('click', ({ target }) => {
    (target as Element).remove();
    while (Date.now() < start + 1000);
  });
  await tap(50, start);
  await expect.poll(() => find('first')).toBeUndefined();
  await tap(x, start + pause);
  expect([heard, pointed]).toEqual([
    ['first', ...pressed],
    ['first', ...pressed],
  ]);
});

test('quick taps on two neighbours both count, also if the first switches its button on', async () => {
  find('first').addEventListener('click', ({ target }) => ((target as Element).ariaPressed = 'true'));
  const start = Date.now();
  await tap(70, start);
  await tap(90, start + 200);
  expect(heard).toEqual(['first', 'second']);
});

test.each([
  { times: [0, 300, 600, 900], pressed: [] },
  { times: [0, 300, 600, 900, 1200], pressed: ['second'] },
  { times: [0, 200, 800], pressed: ['second'] },
])('quick taps on what goes count once; whoever goes on, or pauses, presses what has come: %o', async (taps) => {
  find('first').addEventListener('click', ({ target }) => (target as Element).remove());
  const start = Date.now();
  for (const time of taps.times) await tap(50, start + time);
  expect(heard).toEqual(['first', ...taps.pressed]);
});

test('the click that follows a tap does not press what the tap has brought there', async () => {
  dom(find('first')).on('kvclick', () => (heard.push('tap'), find('first').remove()));
  await tap(50, Date.now());
  expect(heard).toEqual(['tap']);
});
