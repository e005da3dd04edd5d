import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EngineEvents } from '../engine/EngineEvents';
import { startTestEngine } from '../testEngine.testing';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
afterEach(() => void vi.useRealTimers());

/** "down 1 100 100" is a finger, its id and its place, and 9 is the pen; "wait 400" lets time pass. */
function play(script: string): string {
  const { bus, dom } = startTestEngine();
  const raised: string[] = [];
  for (const [name, event] of Object.entries(EngineEvents.mouse)) bus.on(event, () => void raised.push(name));
  for (const step of script.split(', ')) {
    const [what, first, x, y] = step.split(' ');
    if (what === 'wait') {
      vi.advanceTimersByTime(Number(first));
      continue;
    }
    const event = new PointerEvent(`pointer${what}`, {
      pointerId: Number(first),
      pointerType: first === '9' ? 'pen' : 'touch',
      clientX: Number(x),
      clientY: Number(y),
      bubbles: true,
      cancelable: true,
    });
    dom.getCanvasElement().dispatchEvent(event);
  }
  return raised.filter((name) => name !== 'move').join(' ');
}

const TAP = 'fingersChanged tapstart down fingersChanged tapend up';

test.each([
  ['a tap', 'down 1 50 50, up 1 50 50', TAP],
  ['a hold', 'down 1 50 50, wait 400', 'fingersChanged tapstart down hold'],
  ['a finger that trembles still holds', 'down 1 50 50, move 1 52 50, wait 400', 'fingersChanged tapstart down hold'],
  ['a drag', 'down 1 50 50, move 1 59 50, wait 400, up 1 59 50', TAP.replace('down', 'down tapmove')],
  [
    'two near taps, and a third that begins anew',
    'down 1 50 50, up 1 50 50, wait 500, down 1 58 50, up 1 58 50, wait 300, down 1 58 50, up 1 58 50',
    `${TAP} ${TAP.replace('tapstart', 'tapstart dblTap')} ${TAP}`,
  ],
  ['two slow taps', 'down 1 50 50, up 1 50 50, wait 1000, down 1 50 50, up 1 50 50', `${TAP} ${TAP}`],
  [
    'a pinch, whose first finger ends it',
    'down 1 50 50, down 2 90 50, move 2 120 50, move 2 100 50, up 1 50 50, up 2 100 50',
    'fingersChanged tapstart down fingersChanged down pitchstart pitch pitchin tapmove pitch pitchout tapmove ' +
      'fingersChanged pitchstop tapend up',
  ],
  [
    'a pen, beside which the palm counts for nothing, before and while it draws',
    'down 1 50 50, down 9 90 50, down 2 60 90, move 1 50 90, move 9 99 50, up 9 99 50, move 1 50 50, up 1 50 50, ' +
      'up 2 60 90, down 2 60 90, up 2 60 90',
    `${TAP.slice(0, -3)} ${TAP.replace('down', 'down tapmove')} ${TAP}`,
  ],
])('%s', (_, script, events) => expect(play(script)).toBe(events));

test.each([
  ['without Shift', [false, false], 'wheelstart wheel wheel wheelstop'],
  ['in which Shift is pressed still ends', [false, true, false], 'wheelstart wheel wheelstop'],
  ['that begins with Shift is none', [true, false], ''],
])('a burst of the wheel %s', (_, shifts, events) => {
  const { bus, dom, mouse } = startTestEngine();
  const raised: string[] = [];
  for (const name of ['wheelstart', 'wheel', 'wheelstop'] as const)
    bus.on(EngineEvents.mouse[name], () => void raised.push(name));
  for (const shiftKey of shifts) {
    dom.getCanvasElement().dispatchEvent(new WheelEvent('wheel', { deltaY: 100, shiftKey, bubbles: true }));
    vi.advanceTimersByTime(100);
  }
  vi.advanceTimersByTime(400);
  expect([mouse.vector, raised.join(' ')]).toEqual([-1, events]);
});

test('a pinch on a trackpad in Safari zooms the drawing, and not the page', () => {
  const { bus, dom, mouse } = startTestEngine();
  const vectors: number[] = [];
  bus.on(EngineEvents.mouse.wheel, () => void vectors.push(mouse.vector));
  const pinch = (name: string, scale: number) => {
    const event = new MouseEvent(`gesture${name}`, { bubbles: true, cancelable: true });
    dom.getCanvasElement().dispatchEvent(Object.assign(event, { scale }));
    expect(event.defaultPrevented).toBe(true);
  };
  pinch('start', 1);
  for (const scale of [1.02, 1.1, 1.2, 1.1]) pinch('change', scale);
  pinch('end', 1.1);
  expect(vectors).toEqual([1, 1, -1]);
});
