import { beforeEach, expect, test, vi } from 'vitest';
import { HashHistory } from './HashHistory';

const history = new HashHistory();
const heard = vi.fn();
history.listen(heard);

/** The address, its entry, and what the listener has heard since the beginning of the test. */
const state = () => [location.hash, window.history.state, heard.mock.calls.flat()];
const atNextStep = (run: () => void) => addEventListener('popstate', run, { once: true });

let start: number;

beforeEach(() => {
  start = history.position();
  for (const address of ['/a', '/b', '/c']) history.write(address);
  heard.mockClear();
});

/** Steps back with an open dialog, and returns once that has been closed. */
async function stepBack(steps = 1): Promise<void> {
  await new Promise<void>((resolve) => {
    const release = history.closeOnBack(() => (release(), resolve()));
    window.history.go(-steps);
  });
}

test.each<[string, steps: number, meanwhile: () => void, address: string, entry: number, heard: string[]]>([
  ['leaves the address alone', 1, () => {}, '/c', 3, []],
  ['is undone from any entry', 2, () => {}, '/c', 3, []],
  ['lets a new address wait', 2, () => history.write('/d'), '/d', 4, ['/d']],
  ['lets a changed address wait', 2, () => history.replace('/d'), '/d', 3, []],
])('a step back that closes a dialog %s', async (_, steps, meanwhile, address, entry, calls) => {
  atNextStep(meanwhile);
  await stepBack(steps);
  expect(state()).toEqual([`#${address}`, { position: start + entry }, calls]);
});

test('a dialog also closes where the entry before has the same address', async () => {
  history.replace('/b');
  await stepBack();
  expect(state()).toEqual(['#/b', { position: start + 3 }, []]);
});

test('the app’s own step leaves the page, also one that it takes during a return', async () => {
  atNextStep(() => history.go(-1));
  await stepBack();
  await vi.waitFor(() => expect(state()).toEqual(['#/b', { position: start + 2 }, ['/b']]));
});

test('after an own step that has led nowhere, a step back still closes the dialog', async () => {
  history.go(-window.history.length);
  await stepBack();
  expect(state()).toEqual(['#/c', { position: start + 3 }, []]);
});

test('a link that is opened during a return is followed', async () => {
  const release = history.closeOnBack(() => {});
  atNextStep(() => (location.hash = '#/link'));
  window.history.go(-2);
  await vi.waitFor(() => expect(state()).toEqual(['#/link', { position: start + 2 }, ['/link']]));
  release();
  history.write('/next');
  expect(state()).toEqual(['#/next', { position: start + 3 }, ['/link', '/next']]);
});

test('a popup that was closed is not opened again by a step back, also if another page comes at once', async () => {
  history.write('/c/photo=1');
  history.write('/c/photo=1/markup=1');
  history.returnTo('/c');
  history.write('/d');
  await vi.waitFor(() => expect(state().slice(0, 2)).toEqual(['#/d', { position: start + 4 }]));
  window.history.back();
  await vi.waitFor(() => expect(location.hash).toBe('#/c'));
  window.history.back();
  await vi.waitFor(() => expect(location.hash).toBe('#/b'));
  expect(heard.mock.calls.flat()).toEqual(['/c/photo=1', '/c/photo=1/markup=1', '/c', '/d', '/c', '/b']);
});

test('a popup that was not opened from its page leads there by a new entry', () => {
  history.write('/d/photo=1');
  history.returnTo('/d');
  expect(state()).toEqual(['#/d', { position: start + 5 }, ['/d/photo=1', '/d']]);
});
