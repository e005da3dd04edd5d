import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Typing } from './Typing';

const MINUTE_MS = 60_000;

beforeAll(() => Typing.install());
beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<input id="a"><textarea id="b"></textarea><input id="tick" type="checkbox">';
  focus('a');
});
afterEach(() => void vi.useRealTimers());

const field = (id: string) => document.getElementById(id)!;
const focus = (id: string) => field(id).focus();
const raise = (type: string) => document.activeElement!.dispatchEvent(new Event(type, { bubbles: true }));
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

test.each<[string, () => unknown, boolean]>([
  ['has just begun a field', () => {}, false],
  ['goes on typing', () => pass(MINUTE_MS - 2000).then(() => raise('input')), false],
  ['has moved on to another field', () => focus('b'), false],
  ['has typed nothing for a minute', () => pass(MINUTE_MS), true],
  ['has pressed Enter', () => raise('change'), true],
  ['types again after Enter', () => (raise('change'), raise('input')), false],
  ['has left for a checkbox', () => focus('tick'), true],
  ['has lost the field', () => field('a').remove(), true],
])('typing: the user %s', async (_, act, isOver) => {
  const ended = vi.fn();
  void Typing.awaitEnd().then(ended);
  await pass(1000);
  expect(ended).not.toHaveBeenCalled();
  await act();
  await pass(1000);
  expect(ended.mock.calls.length).toBe(Number(isOver));
});
