import { expect, test, vi } from 'vitest';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { PermissionCollection } from '~/access/PermissionCollection';
import { dom } from '../dom/dom';
import { textsOf } from '../dom/testMarkup.testing';
import { ProjectListTabClass } from './ProjectListTabClass';
import { ProjectRemoves } from './ProjectRemoves';
import { project, setPlaces } from './testPlaces.testing';

vi.mock('~/kernel/device/AwaitDeviceStart', () => ({ AwaitDeviceStart: async () => {} }));
startDataSide.fill(async () => {});

const [a, b] = [project('a'), project('b')];

function makeTab(loadsItself = false) {
  const world = setPlaces({}, [a, b, project('floor 10', a), project('floor 9', a), project('roof', b)]);
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  const loaded: string[] = [];
  const tab = new ProjectListTabClass();
  tab.init({
    loadsItself,
    types: { project: true },
    contextMenu: true,
    onLoaded(parent, items) {
      loaded.push(`${parent?.id}: ${items.map(({ id }) => id).join()}`);
      tab.updateScopeItems(items);
    },
  });
  tab.onShow();
  return { ...world, tab, loaded };
}

test.each([
  ['the children in natural order', false, 'a', 'a: floor 9,floor 10'],
  ['the topmost projects', false, undefined, 'undefined: a,b'],
  ['nothing of a place that is gone', false, 'gone', 'undefined: '],
  ['only the parent if it fills its list itself', true, 'a', 'a: '],
  ['the children of another place', false, 'b', 'b: roof'],
])('a tab loads %s', async (_, loadsItself, id, result) => {
  const { tab, loaded } = makeTab(loadsItself);
  await tab.loadItems(id);
  tab.onHide();
  await tab.loadItems(id);
  expect(loaded).toEqual([result]);
});

test('a late answer for the former place is dropped', async () => {
  const { tab, loaded, query } = makeTab();
  let answer!: (place: typeof a) => void;
  const read = vi.spyOn(query, 'getById').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const first = tab.loadItems('a');
  await vi.waitFor(() => expect(read).toHaveBeenCalled());
  await tab.loadItems('b');
  answer(a);
  await first;
  expect(loaded).toEqual(['b: roof']);
});

test('a place that cannot be read loses the rows of the former, and does not pass for a deleted one', async () => {
  const { tab, loaded, query, notices } = makeTab();
  await tab.loadItems('b');
  vi.spyOn(query, 'getById').mockRejectedValue({ code: NO_CONNECTION_CODE });
  await tab.loadItems('a');
  expect([loaded, tab.getItems(), notices]).toEqual([['b: roof'], [], ['system.checkServConn']]);
});

test('a row that has just been archived asks to be restored, by its name as typed, and a refusal leaves it archived', async () => {
  const { tab } = makeTab();
  speakInTests('en');
  vi.spyOn(EntityUtils, 'isOwn').mockResolvedValue(false);
  const ask = vi.spyOn(ConfirmPlugin, 'confirm').mockImplementation((_, onYes) => (onYes as unknown as () => void)());
  vi.spyOn(ProjectRemoves, 'restoreProject').mockResolvedValue(false);
  const element = dom.parse('<div class="def-item-restore" data-id="a"></div>');

  await tab.archiveItem({ id: 'a', type: 'project', name: 'A & B', escapedName: escapeHtml('A & B') }, element);
  expect(ask.mock.lastCall![0]).toBe('Do you really want to restore the elements?\n\nA & B');
  await expect.poll(() => element.attr('class')).toBe('def-item-restore');
});

test('the menu of a row whose owner is known late replaces no other menu, and does not open in another folder', async () => {
  const { tab } = makeTab();
  const menuOf = (id: string) => [{ dataAction: id, title: id }];
  vi.spyOn(tab, 'getContextMenuOptions').mockImplementation(({ id }) => menuOf(id));
  const answers: (() => void)[] = [];
  vi.spyOn(EntityUtils, 'isOwn').mockImplementation(() => new Promise((resolve) => answers.push(() => resolve(false))));
  const button = dom.parse('<div class="def-item"><i class="context-menu-btn"></i></div>').find('i');
  const tap = (id: string) => tab['onRowTap']({ id, type: 'project' }, button);
  const answer = (index: number) => new Promise((resolve) => (answers[index]!(), setTimeout(resolve)));
  const shown = () => textsOf(dom(document.body), '.context-menu-option');

  for (const id of ['late', 'next']) tap(id);
  for (const index of [1, 0]) await answer(index);
  expect(shown()).toEqual(['next']);

  tap('late');
  tab.onRouteChanged();
  await answer(2);
  expect(shown()).toEqual([]);
});
