import $ from 'jquery';
import { useEffect } from 'react';
import { flushSync } from 'react-dom';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PerSession } from './PerSession';
import { renderRoot } from './renderRoot';

afterEach(() => vi.restoreAllMocks());

function Screen({ onEnd }: { onEnd: () => void }) {
  useEffect(() => onEnd, [onEnd]);
  return <p>a screen</p>;
}

test.each<[string, (page: HTMLElement, end: () => void) => void]>([
  ['is ended by its owner', (_, end) => end()],
  ['goes when jQuery empties the page around it', (page) => $(page).empty()],
])('a screen %s', (_, act) => {
  const page = document.createElement('div');
  const place = page.appendChild(document.createElement('div'));
  const onEnd = vi.fn();
  let end = () => {};
  flushSync(() => (end = renderRoot(place, <Screen onEnd={onEnd} />)));
  expect(place.textContent).toBe('a screen');
  act(page, end);
  expect(onEnd).toHaveBeenCalledOnce();
});

test('a failure of drawing is told and leaves the place empty', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const failure = new Error('no data');
  const Broken = () => {
    throw failure;
  };
  const onError = vi.fn();
  const place = document.createElement('div');
  let end = () => {};
  flushSync(() => (end = renderRoot(place, <Broken />, onError)));
  expect(onError).toHaveBeenCalledExactlyOnceWith(failure);
  expect(place.textContent).toBe('');
  end();
});

test.each<[string, (place: HTMLElement) => void]>([
  ['on request', (place) => place.querySelector('button')!.click()],
  ['for the next user', () => Broadcast.trig(CalverinEvents.onLogout)],
])('a screen that could not be drawn is drawn again %s', (_, act) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  let isBroken = true;
  const Screen = () => {
    if (isBroken) throw new Error('no data');
    return <p>a screen</p>;
  };
  const place = document.createElement('div');
  flushSync(() => onTestFinished(renderRoot(place, <Screen />)));
  isBroken = false;
  flushSync(() => act(place));
  expect(place.textContent).toBe('a screen');
});

test('a screen that stays in its page for all users forgets at logout what was typed into it', async () => {
  const place = document.createElement('div');
  const screen = (
    <PerSession>
      <input />
    </PerSession>
  );
  let end = () => {};
  flushSync(() => (end = renderRoot(place, screen)));
  place.querySelector('input')!.value = 'secret';
  Broadcast.trig(CalverinEvents.onLogout);
  await expect.poll(() => place.querySelector('input')?.value).toBe('');
  end();
});
