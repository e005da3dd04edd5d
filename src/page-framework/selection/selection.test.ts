import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { localStore } from '~/kernel/storage/localStore';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import type { Elements } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import { showMarkup, tap, textsOf } from '../dom/testMarkup.testing';
import type { SelectableRow } from '../lists/SelectableListClass';
import { CategorySelectionPaneClass } from './CategorySelectionPaneClass';
import { type DropDownParams, DropDownSelectClass } from './DropDownSelectClass';
import { FormatSelectionPaneClass } from './FormatSelectionPaneClass';
import { GroupedSelectableListClass } from './GroupedSelectableListClass';
import { OrganizationSelectionPaneClass } from './OrganizationSelectionPaneClass';
import { UserSelectionPaneClass } from './UserSelectionPaneClass';

afterEach(() => {
  vi.restoreAllMocks();
  UserCollection.cleanUsers();
  localStore.remove('test-order');
});

const idsOf = (place: Elements, selector = '.def-item') =>
  place
    .find(selector)
    .toArray()
    .map(({ dataset }) => dataset.id)
    .join(' ');
const tapRows = (place: Elements, ...ids: string[]) => ids.forEach((id) => tap(place, `[data-id=${id}]`));

function prepare<Pane extends { prepareContent(element: Elements): void }>(pane: Pane): [Pane, Elements] {
  const place = showMarkup();
  pane.prepareContent(place);
  return [pane, place];
}

interface Read {
  resolve(found: object[]): void;
  reject(failure: Error): void;
}

/** Reads of lists wait for the test; the user's organisation cannot be read. */
function holdReads(): Read[] {
  const reads: Read[] = [];
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    getByIds: ([id]: string[]) =>
      new Promise((resolve, reject) => (id === 'o' ? reject(new Error('offline')) : reads.push({ resolve, reject }))),
  } as never);
  return reads;
}

test('a pane that is drawn again answers each tap once, and keeps no mark of its last value', () => {
  const [pane, place] = prepare(new FormatSelectionPaneClass());
  pane.prepareContent(place);
  tapRows(place, 'img', 'docs');
  expect(pane.getSelected()).toEqual(['img', 'docs']);
  pane.setSelected('img');
  expect(idsOf(place, '[aria-checked=true]')).toBe('img');
});

test('rows that are ticked quickly one after another all count', async () => {
  kvclick.install();
  const [pane, place] = prepare(new FormatSelectionPaneClass());
  for (const id of ['img', 'docs']) await userEvent.click(place.find(`[data-id=${id}]`)[0]!);
  expect(pane.getSelected()).toEqual(['img', 'docs']);
});

test('users: the extra ones, me, then the newest answer, with the value that was set meanwhile', async () => {
  const reads = holdReads();
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  UserCollection.addUsers(EntityMapper.toDomainEntities(User, [{ id: 'me', organizationId: 'o' }]));
  const [pane, place] = prepare(new UserSelectionPaneClass());
  void pane.setList(['old']);
  await expect.poll(() => reads).toHaveLength(1);
  void pane.setList(['ann', 'me'], [null, { id: 'nobody' }]);
  pane.setSelected('ann');
  await expect.poll(() => reads).toHaveLength(2);
  reads[1]!.resolve([{ id: 'ann', name: '<Ann>' }, { id: 'me' }]);
  reads[0]!.resolve([{ id: 'old' }]);
  await expect.poll(() => idsOf(place)).toBe('nobody me ann');
  expect(textsOf(place, '[aria-checked=true] .user-name')).toEqual(['<Ann>']);

  tapRows(place, 'me');
  expect(pane.getSelected()).toMatchObject([{ id: 'me' }]);
  tapRows(place, 'me');
  expect(pane.getSelected()).toEqual([]);
});

test('a pane that is drawn again shows no row of its last list, which may have been that of another user', async () => {
  holdReads();
  const [organizations, categories] = [new OrganizationSelectionPaneClass(), new CategorySelectionPaneClass()];
  const place = showMarkup();
  for (const pane of [organizations, categories]) pane.prepareContent(place);
  await organizations.setList([{ id: 'o1', name: 'Monolith' }], false);
  categories.setList([{ id: 'roof', name: 'Roof' }]);
  expect(idsOf(place)).toBe('o1 none roof');
  for (const pane of [organizations, categories]) pane.prepareContent(place);
  expect(idsOf(place)).toBe('');
});

test('organisations stop loading after a failure, and keep their names', async () => {
  const reads = holdReads();
  const [pane, place] = prepare(new OrganizationSelectionPaneClass());
  const filled = pane.setList(['a']);
  expect(place.find('.show-load-indicator')).toHaveLength(1);
  reads[0]!.reject(new Error('offline'));
  await filled;
  expect(place.find('.show-load-indicator')).toHaveLength(0);
  await pane.setList([null, { id: 'a', name: 'A & B', archivedDate: 1 }], false);
  expect(textsOf(place, '.def-entity-deleted')).toEqual(['A & B']);
});

test('"no category" excludes the others; a search hides rows and keeps their ticks', () => {
  const [pane, place] = prepare(new CategorySelectionPaneClass());
  pane.setSelected(['roof', 'gone']);
  pane.setList([
    { id: 'roof', name: 'Roof' },
    { id: 'wall', name: 'Wall' },
    { id: 'gone', archivedDate: 1 },
  ]);
  const after = (...ids: string[]) => (tapRows(place, ...ids), pane.getSelected().join(' '));
  expect([after(), after('wall'), after('none', 'none'), after('roof')]).toEqual(['roof', 'roof wall', 'none', 'roof']);

  place.find('input').val('a')[0]!.dispatchEvent(new Event('input'));
  tap(place, '.start-search');
  expect([idsOf(place), place.find('.search-is-filled').length, after('wall')]).toEqual(['wall', 1, 'roof wall']);
});

test.each<[string, unknown, DropDownParams, string[], string, string[], unknown]>([
  ['a stored choice', '2', {}, [], 'two', [], '2'],
  ['a stored choice that is gone', '9', {}, [], 'one', [], '9'],
  ['a new choice', null, {}, ['2', '2'], 'two', ['two'], '2'],
  ['no storage', '2', { needSaveToLs: false }, ['1'], 'one', [], '2'],
  ['a refused choice', null, { canSelect: () => false }, ['2'], 'one', [], null],
])('a drop-down list with %s', (_, before, params, taps, shown, told, stored) => {
  localStore('test-order', before);
  const place = showMarkup('{{include(panes/button-with-icon)}}{{include(panes/select-list)}}');
  const [select, heard] = [new DropDownSelectClass(), [] as string[]];
  const sortOptions = [
    { id: '1', text: 'one' },
    { id: 2, text: 'two' },
  ];
  select.init({ name: 'test-order', sortOptions, onSelect: ({ text }) => heard.push(text), ...params });
  select.prepareContent(place);
  for (const id of taps) tap(place, `[id='${id}']`);
  expect(textsOf(place, '.button-label, .li-active')).toEqual([shown, shown]);
  expect([heard, localStore('test-order')]).toEqual([told, stored]);
});

test('hidden groups and those with nothing to select have no say in the selection', () => {
  const list = new GroupedSelectableListClass();
  const itemStrategy = { createItem: (item: SelectableRow) => ({ isSelected: false, ...item }) };
  list.init({ listParams: { views: { a: 1, locked: 1, b: 1 } }, itemStrategy });
  for (const id of ['a', 'locked', 'b']) list.setItems(id, [{ id, canSelect: id !== 'locked' }]);
  const state = () => [list.getSelectionStatus(), list.getSelectedItems().length, list.countVisible(), list.count()];
  list.selectByRule(({ id }) => id === 'b');
  expect(state()).toEqual(['PARTIAL', 1, 3, 3]);
  list.hide('a');
  expect(state()).toEqual(['ALL', 1, 2, 3]);
  list.hide('b');
  expect(state()).toEqual(['NONE', 0, 1, 3]);
});
