import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { BasePageClass } from './BasePageClass';
import { makeTestPages } from './testPages.testing';

type App = ReturnType<typeof makeTestPages>;

let app: App;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

afterEach(() => {
  app.end();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function start(options?: { pageTransition: boolean }): App {
  app = makeTestPages(options);
  vi.advanceTimersByTime(20);
  return app;
}

const HOOKS = ['onBeforeChange', 'onHide', 'onSwitchEnd', 'onBeforeShow', 'onBeforeHide', 'onShow'] as const;

/** Records the pages' hooks and the navigation events, in order. */
function trace({ bus }: App, ...pages: BasePageClass[]): string[] {
  const calls: string[] = [];
  for (const page of pages) {
    for (const hook of HOOKS) page[hook] = (value?: boolean) => void calls.push(`${page.id}.${hook}(${value ?? ''})`);
  }
  for (const [name, event] of Object.entries(NavigationEvents)) {
    bus.on(event, (payload) => void calls.push(payload && 'id' in payload ? `${name}(${payload.id})` : name));
  }
  return calls;
}

const PREPARED = ['c.onBeforeChange(false)', 'p.onBeforeChange(true)', 'onBeforeChange'];
const C_HIDDEN = ['onBeforePageHide(c)', 'c.onHide()', 'onPageHide(c)', 'c.onSwitchEnd(false)'];
const P_SHOWN = ['onBeforePageShow(p)', 'p.onBeforeShow()', 'c.onBeforeHide(false)', 'p.onShow()', 'onPageShow(p)'];

test.each([
  ['at once', false, [...PREPARED, ...C_HIDDEN, ...P_SHOWN, 'p.onSwitchEnd(true)', 'onChanged'], []],
  [
    'with a slide',
    true,
    [...PREPARED, 'onSlideStart', ...P_SHOWN, 'onChanged'],
    [...C_HIDDEN, 'p.onSwitchEnd(true)', 'onSlideStop'],
  ],
])('a page takes the place of another %s', (_, pageTransition, atOnce, afterSlide) => {
  const { addPage, route, shown } = start({ pageTransition });
  const [c, p] = [addPage({ id: 'c' }), addPage({ id: 'p' })];
  route.pushState('c');
  const calls = trace(app, c, p);
  route.pushState('p');
  expect(calls.splice(0)).toEqual(atOnce);
  vi.advanceTimersByTime(300);
  expect(calls).toEqual(afterSlide);
  expect(shown()).toEqual(['p']);
});

test('pages that are drawn anew during a slide end it, and the outgoing one does not come back', () => {
  const { addPage, route, navigation, shown } = start({ pageTransition: true });
  const [c, p] = [addPage({ id: 'c' }), addPage({ id: 'p' })];
  route.pushState('c');
  vi.advanceTimersByTime(300);
  route.pushState('p');
  const calls = trace(app, c, p);
  navigation.redraw();
  expect([shown(), calls.includes('c.onHide()'), calls.includes('c.onShow()')]).toEqual([['p'], true, false]);
});

test('a page to which the user returns while it slides out is drawn again if it has ended with that', () => {
  const { addPage, route } = start({ pageTransition: true });
  const [a] = [addPage({ id: 'a' }), addPage({ id: 'b' })];
  route.pushState('a');
  vi.advanceTimersByTime(300);
  a.onHide = () => void (a.drawn = false);
  for (const id of ['b', 'a']) route.pushState(id);
  expect([a.shown, a.drawn]).toEqual([true, true]);
});

test('a page that fails or opens another one leaves the screen whole', () => {
  const { addPage, route, shown, navigation, container } = start();
  const [a, b, c] = ['a', 'b', 'c'].map((id) => addPage({ id }));
  a!.onBeforeHide = b!.onBeforeShow = () => {
    throw new Error('a hook fails');
  };
  b!.onShow = () => route.pushState('c');
  const heard: string[] = [];
  app.bus.on(RouteEvents.changed, (address) => void heard.push(address));
  route.pushState('a');
  route.pushState('b');
  vi.advanceTimersByTime(300);
  expect([shown(), navigation.getCurrentPage(), container.className]).toEqual([['c'], c, 'test-pages']);
  expect(heard).toEqual(['/a', '/c']);
});

test('a refused address keeps the page, which goes on hearing of its arguments', () => {
  const { addPage, route, auth, shown } = start();
  const a = addPage({ id: 'a' });
  addPage({ id: 'closed' });
  auth.set({ [a.id]: true });
  const onRouteChanged = (a.onRouteChanged = vi.fn());
  route.pushState('a');
  route.pushState('closed');
  expect(shown()).toEqual(['a']);
  route.back();
  vi.advanceTimersByTime(10);
  route.pushArgs('pj=1');
  expect(onRouteChanged).toHaveBeenLastCalledWith(['pj=1']);
});

test('a page without an address opens over a placeholder, and a step back leaves it', () => {
  const { addPage, route, navigation, shown } = start({ pageTransition: false });
  addPage({ id: 'a' });
  addPage({ id: 'camera', useHistory: false });
  route.pushState('a');
  navigation.switchPage('camera', { pj: 1 });
  expect([route.location(), shown()]).toEqual(['/_kv_page1/pj=1', ['camera']]);
  route.back();
  vi.advanceTimersByTime(10);
  expect(shown()).toEqual(['a']);
});

/** A small generator, so that a failure can be repeated by its number. */
function random(seed: number): (below: number) => number {
  let state = seed + 1;
  return (below) => {
    state = (state * 48271) % 2147483647;
    return state % below;
  };
}

test('in whatever order and haste addresses change, the screen ends as the last one says', () => {
  const { addPage, addPopup, route, shown, container, navigation } = start();
  ['a', 'b', 'c'].forEach((id, weight) => addPage({ id, weight: 5000 + weight, disableAnimation: id === 'c' }));
  addPopup({ id: 'sliding', parentPageId: ['a', 'b'], slide: true });
  addPopup({ id: 'plain', parentPageId: 'a', key: 'layer', overflow: true });
  const addresses = {
    '/a': ['a'],
    '/a/pj=1': ['a'],
    '/a/modal-page=sliding': ['a', 'sliding'],
    '/a/layer=plain': ['a', 'plain'],
    '/b': ['b'],
    '/b/modal-page=sliding': ['b', 'sliding'],
    '/c': ['c'],
  };
  const names = Object.keys(addresses) as (keyof typeof addresses)[];
  const settle = () => vi.advanceTimersByTime(600);

  for (let seed = 0; seed < 200; seed++) {
    const pick = random(seed);
    const steps: string[] = [];
    for (let step = 0; step < 6; step++) {
      const address = pick(3) ? names[pick(names.length)]! : 'back';
      const wait = [0, 50, 300][pick(3)]!;
      steps.push(`${address} +${wait}`);
      if (address === 'back') route.back();
      else route.pushState(address);
      vi.advanceTimersByTime(wait);
    }
    settle();
    const address = route.location() as keyof typeof addresses | '/';
    if (address === '/') continue;
    const expected = addresses[address];
    const isCovered = expected.length > 1;
    expect(
      [shown().sort(), navigation.getCurrentPage()?.id, container.classList.contains('kv-container-page-popup')],
      `seed ${seed}: ${steps.join(', ')}`,
    ).toEqual([[...expected].sort(), expected[0], isCovered]);
    expect(container.querySelectorAll('.kv-overflow-page-popup')).toHaveLength(isCovered ? 1 : 0);
    expect(container.className).not.toContain('kv-slide');
  }
});
