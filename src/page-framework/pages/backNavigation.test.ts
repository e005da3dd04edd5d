import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { samplePageId } from '~/vocabulary/samplePageId.testing';
import { BackClickClass } from './BackClick';
import { BackPageClass, type BackItem } from './BackPageClass';
import { ModalPageHelper } from './ModalPageHelper';
import { makePageCatcher } from './PageCatcher';
import { RememberPageClass } from './rememberPage';
import { makeTestPages } from './testPages.testing';

let app: ReturnType<typeof makeTestPages>;

beforeEach(() => {
  vi.useFakeTimers();
  app = makeTestPages({ pageTransition: false });
  vi.advanceTimersByTime(20);
  ['a', 'b', 'start'].forEach((id) => app.addPage({ id }));
  app.addPage({ id: 'picker', useHistory: false });
});

afterEach(() => {
  app.end();
  vi.useRealTimers();
});

const back = () => {
  app.route.back();
  vi.advanceTimersByTime(10);
};

test('the back button of a page leaves it, however often its arguments have changed, also after a reload', () => {
  const { route, navigation, commander, auth, bus } = app;
  sessionStore.remove('visited-pages');
  const backClick = new BackClickClass(route, navigation, commander, auth, bus);
  backClick.install();
  ['/a/pj=1', '/b/st=1', '/b/st=2', '/b/st=2/modal-page=x'].forEach((address) => route.pushState(address));
  const afterReload = new BackClickClass(route, navigation, commander, auth, bus);
  afterReload.backPage(samplePageId('b'), 'start');
  vi.advanceTimersByTime(10);
  expect(route.location()).toBe('/a/pj=1');
  backClick.backPage(samplePageId('a'), 'start');
  expect(route.location()).toBe('/start');
});

test.each([
  ['straight back', back, true],
  ['to another page', () => app.route.pushState('/b'), false],
])('who opened a page to pick something learns that the user went %s', (_, leave, expected) => {
  const { route, navigation, commander, bus } = app;
  const catcher = makePageCatcher(navigation, commander, bus);
  catcher.install((hook) => hook());
  route.pushState('/a/pj=1');
  const callback = vi.fn();
  catcher.switchPageBack(samplePageId('picker'), callback);
  expect([catcher.getLastPage(), callback.mock.calls]).toEqual(['a', []]);
  leave();
  expect(callback.mock.calls).toEqual([[expected]]);
});

test('a step back closes a modal popup, and leaves its page open, also if the first address already named the popup', () => {
  const { route, shown } = app;
  const getLastPage = () => samplePageId('a');
  const popup = ModalPageHelper(app.addPopup({ id: 'name', key: 'name' }), { back, getLastPage });
  route.pushState('/a/pj=1/name=name');
  expect(shown()).toEqual(['a']);
  popup.showPopup();
  expect(shown()).toEqual(['a', 'name']);
  popup.closeModal();
  expect([route.location(), shown()]).toEqual(['/a/pj=1', ['a']]);
});

test('the last address opens again; a page without one and a token are never stored', () => {
  const { route, navigation, auth, bus } = app;
  const store = new LsStorage<string>('remember-test');
  const remembered = new RememberPageClass(route, auth, store, bus);
  remembered.init(true, [samplePageId('b')]);
  route.pushState('/a/pj=1');
  // A dialog has opened.
  route.replaceArgs('pj=1/item=2');
  route.pushState('/b');
  navigation.switchPage(samplePageId('picker'));
  expect(store.read()).toBe('/a/pj=1/item=2');
  route.pushState('/start/reset/token');
  expect(store.read()).toBe('/a/pj=1/item=2');
  route.pushState('/b');
  remembered.open(['a']);
  expect(route.location()).toBe('/start/reset/token');
  new RememberPageClass(route, auth, store, bus).open(['b']);
  expect(route.location()).toBe('/a/pj=1/item=2');
  store.clear();
});

const SHEET_TASK: BackItem = { type: 'task', parentType: 'sheet', planId: 'p1', parentId: 's1', projectId: 'o1' };

test.each<[string, BackItem, string]>([
  ['/b/back-page=project-remarks/back-id=5', SHEET_TASK, '/project-remarks/pj=5'],
  ['/b/back-page=project-remarks', SHEET_TASK, '/project-remarks/pj=o1'],
  ['/b/back-page=sheet-tasks', SHEET_TASK, '/sheet-tasks/pl=p1/st=s1'],
  ['/b/plfrom=p2/stfrom=s2', SHEET_TASK, '/editor/pl=p2/st=s2'],
  ['/b/plfrom=p2', SHEET_TASK, '/editor/pl=p1/st=s1'],
  ['/b', { type: 'task', parentType: 'project', parentId: 'o2' }, '/project-remarks/pj=o2'],
  ['/b', { type: 'plan' }, ''],
])('from %s an item leads back', (address, item, expected) => {
  app.route.pushState(address);
  const backPage = new BackPageClass('b', app.commander, () => undefined);
  backPage.setBacks();
  expect(backPage.getBackPathByItem(item)).toBe(expected);
  expect(backPage.getBackPath()).toBe('');
});
