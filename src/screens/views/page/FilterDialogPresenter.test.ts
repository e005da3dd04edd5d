import { expect, test } from 'vitest';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { FilterValue } from '../picker/FilterValue';
import { CheckedFilters } from './CheckedFilters';
import { FilterDialogPresenter } from './FilterDialogPresenter';

const definitions: ViewFilterDefinition[] = [
  { type: 'text', title: 'Title', params: { title: '' } },
  { type: 'switch', title: 'Only open', params: { status: ['opened'], isArchived: false } },
];
const applied = CheckedFilters.of(definitions);
const [title, isOpened] = applied as [(typeof applied)[0], (typeof applied)[0]];

function look(dialog: FilterDialogPresenter) {
  const { showFilter, currentFilter, filtersBySearch, canApply } = dialog;
  const place = currentFilter && (showFilter ? `in ${currentFilter.value.title}` : `at ${currentFilter.value.title}`);
  return [place, filtersBySearch.length, canApply];
}

test.each<[string, (dialog: FilterDialogPresenter) => void, ReturnType<typeof look>]>([
  ['a switch is turned in the list', (dialog) => dialog.onClickItem(isOpened), ['at Only open', 2, true]],
  [
    'turned back, there is nothing to apply',
    (dialog) => [0, 1].forEach(() => dialog.onClickItem(dialog.filters[1]!)),
    [undefined, 2, false],
  ],
  ['another filter opens', (dialog) => dialog.onClickItem(title), ['in Title', 2, false]],
  [
    'a wrong period cannot be applied',
    (dialog) => {
      dialog.onClickItem(isOpened);
      dialog.setIsValidData(false);
    },
    ['at Only open', 2, false],
  ],
  [
    'a search drops the highlight',
    (dialog) => {
      dialog.onClickItem(isOpened);
      dialog.onChangeSearchValue('TIT');
    },
    [undefined, 1, true],
  ],
])('%s', (_, act, expected) => {
  const dialog = new FilterDialogPresenter(applied);
  act(dialog);
  expect(look(dialog)).toEqual(expected);
});

test('a chip opens its filter, or marks its switch in the list', () => {
  expect([title, isOpened].map((filter) => look(new FilterDialogPresenter(applied, filter))[0])).toEqual([
    'in Title',
    'at Only open',
  ]);
});

test('a cleared filter can be set again, and a cleared switch keeps what it asks for', () => {
  const typed = { ...title, checked: true, value: FilterValue.set(title.value, 'crack') };
  const cleared = CheckedFilters.clear(typed);
  expect([cleared.checked, FilterValue.of(cleared.value)]).toEqual([false, undefined]);
  expect(FilterValue.set(cleared.value, 'leak').params).toEqual({ title: 'leak' });
  expect(CheckedFilters.clear({ ...isOpened, checked: true })).toEqual(isOpened);
});
