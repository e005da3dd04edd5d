import { beforeEach, expect, test, vi } from 'vitest';
import { midnight } from '~/kernel/dates/midnight';
import { localStore } from '~/kernel/storage/localStore';
import { CurrentUser } from '~/server/session/CurrentUser';
import { AppStore } from '~/offline-store/store/AppStore';
import { StoreMode } from '~/vocabulary/StoreMode';
import { RemarksFiltersClass } from './RemarksFiltersClass';
import { TaskFiltersStore, TaskFiltersStoreClass } from './TaskFiltersStore';

const ON = 1;
const OFF = 0;

let userId = '';

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  userId = 'orlova';
  vi.spyOn(CurrentUser, 'getUserId').mockImplementation(() => userId);
});

function valuesOf(store: TaskFiltersStoreClass): object {
  const values = {};
  expect(store.processFiltersValues(values)).toBe(!store.isEmpty());
  return values;
}

test('a change outlives a reload, for each user apart', () => {
  const store = new TaskFiltersStoreClass();
  store.setFilters({ important: { state: ON, value: true }, owner: { state: OFF, value: 'petrov' } });
  new TaskFiltersStoreClass().setFiltersByValues({ onPlan: true });
  store.loadFromLS();
  expect(valuesOf(store)).toEqual({ important: true, onPlan: true });

  const reloaded = new TaskFiltersStoreClass();
  userId = 'petrov';
  reloaded.loadFromLS();
  expect(valuesOf(reloaded)).toEqual({});
  userId = 'orlova';
  reloaded.loadFromLS();
  expect(valuesOf(reloaded)).toEqual({ important: true, onPlan: true });
});

test('a list keeps its filters while another window of the browser stores others', () => {
  TaskFiltersStore.setFilters({ important: { state: ON, value: true } });
  new TaskFiltersStoreClass().setFilters({ onPlan: { state: ON, value: true } });
  new RemarksFiltersClass().fullRead();
  expect(valuesOf(TaskFiltersStore)).toEqual({ important: true });
});

test('a reload brings back the filters of this window, not those of another; the next login begins with the latest', () => {
  const store = new TaskFiltersStoreClass();
  localStore('task-filters-orlova', { important: { state: ON, value: true } });
  store.loadFromLS();
  localStore('task-filters-orlova', { onPlan: { state: ON, value: true } });
  store.loadFromLS();
  expect(valuesOf(store)).toEqual({ important: true });
  store.forget();
  store.loadFromLS();
  expect(valuesOf(store)).toEqual({ onPlan: true });
});

test('a filter for the current day means the day on which it is read', () => {
  const store = new TaskFiltersStoreClass();
  store.setFilters({ overDueToday: { state: ON, value: 5 }, today: { state: ON, value: '1,2' } });
  const start = midnight(null);
  expect(valuesOf(store)).toEqual({ overDueToday: start, today: `${start},${midnight(null, () => 1) - 1}` });
});

test('a filter counts only while the panel offers it, as that for archived tasks with the archive', () => {
  const getMode = vi.spyOn(AppStore, 'getMode').mockReturnValue(StoreMode.RESTORE);
  const store = new TaskFiltersStoreClass();
  store.setFiltersByValues({ archived: true, reportType: 'report', nontd: true });
  expect(valuesOf(store)).toEqual({ archived: true });
  getMode.mockReturnValue(StoreMode.MAIN);
  store.clearIncludes();
  expect(valuesOf(store)).toEqual({});
});
