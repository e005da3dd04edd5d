import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dom, type Elements } from './dom';
import { kvclick, TapEventsClass } from './kvclick';

type Step = [event: string, x?: number] | [wait: number];

let outer: Elements;
let inner: Elements;
let heard: string[];
let taps: TapEventsClass;

beforeEach(() => {
  taps = new TapEventsClass();
  taps.install();
  vi.useFakeTimers();
  heard = [];
  outer = dom.parse('<div><p><b>row</b><input></p></div>').appendTo(document.body);
  inner = outer.children();
});

afterEach(() => {
  vi.useRealTimers();
  outer.remove();
  kvclick.install();
});

/** Mouse events, with pauses in ms between them. */
function play(target: Elements, steps: readonly Step[]): void {
  for (const [event, clientX = 0] of steps) {
    if (typeof event === 'number') vi.advanceTimersByTime(event);
    else target[0]!.dispatchEvent(new MouseEvent(event, { bubbles: true, clientX }));
  }
}

const CLICK: Step[] = [['mousedown'], ['mouseup']];

test.each<[string, Step[], string[]]>([
  ['a press that moves by 3 pixels', [['mousedown'], ['mousemove', 3], ['mouseup', 3]], ['tap']],
  ['one that moves by 4', [['mousedown'], ['mousemove', 4], ['mousemove', 0], ['mouseup']], []],
  ['one that leaves the element', [['mousedown'], ['mouseleave'], ['mouseup']], []],
  ['one that is held', [['mousedown'], [700], ['mouseup'], [501], ...CLICK], ['long', 'tap']],
  [
    'the second of a double click, and the next one elsewhere',
    [...CLICK, [100], ...CLICK, [500], ['mousemove', 90], ['mousedown', 90], ['mouseup', 90]],
    ['tap', 'tap'],
  ],
])('%s', (_, steps, expected) => {
  inner.on('kvclick', () => void heard.push('tap')).on('kvlongtap', () => void heard.push('long'));
  outer.on('kvclick', () => void heard.push('outer'));
  play(inner.find('b'), steps);
  expect(heard).toEqual(expected);
});

test('the end of one kind of tap leaves the other, and fields take every press', () => {
  inner.on('kvclick', () => void heard.push('tap')).on('kvlongtap', () => void heard.push('long'));
  inner.off('kvlongtap');
  play(inner.find('b'), [['mousedown'], [800], ['mouseup']]);
  play(inner.find('input'), [...CLICK, ...CLICK]);
  expect(heard).toEqual(['tap', 'tap', 'tap']);
});

test('taps rest for a while when asked to, and the newest wish counts', () => {
  inner.on('kvclick', { longClick: 600 }, () => void heard.push('tap'));
  taps.imPrevent(2000);
  taps.imPrevent(100);
  play(inner, [...CLICK, [100], ...CLICK, [599], ...CLICK, [1], ...CLICK]);
  expect(heard).toEqual(['tap', 'tap']);
});

test('taps go on when the clock of the device is set back', () => {
  inner.on('kvclick', { longClick: 600 }, () => void heard.push('tap'));
  play(inner, CLICK);
  vi.setSystemTime(Date.now() - 3_600_000);
  play(inner, [[600], ...CLICK]);
  expect(heard).toEqual(['tap', 'tap']);
});

test('a tick by a screen reader counts once: it sends a press, a release and a click without a pointer', async () => {
  vi.useRealTimers();
  const button = dom.parse('<button></button>').appendTo(outer);
  button.on('kvclick', () => {
    heard.push('tap');
    taps.allowNext();
  });
  // Only the browser can make such a click. It follows this event of the Enter key at once.
  button.one('keypress', () => play(button, CLICK));
  button.trigger('focus');
  await userEvent.keyboard('{Enter}');
  expect(heard).toEqual(['tap']);
  await userEvent.keyboard('{Enter}');
  expect(heard).toEqual(['tap', 'tap']);
});
