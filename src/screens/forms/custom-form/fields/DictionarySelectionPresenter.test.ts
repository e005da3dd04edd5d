import { expect, test, vi } from 'vitest';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DictionarySelectionPresenter, type ValueId } from './DictionarySelectionPresenter';

/** The dictionary has lost the value 3. */
const VALUES = [1, 2].map((id) => ({ id, name: `value ${id}` }));

const make = (isReadable: boolean) =>
  new DictionarySelectionPresenter({
    dictionaryType: 'materials',
    isMultiSelect: true,
    sortList: [],
    getSelectedValues: async (_, ids) => {
      if (!isReadable) throw new Error('offline');
      return VALUES.filter(({ id }) => ids.includes(id));
    },
  });

test.each<[string, isReadable: boolean, isOnline: boolean, shown: string[], written: ValueId[]]>([
  ['what the dictionary has lost goes with the next change', true, true, ['value 1', 'value 2'], [1, 2, 7]],
  ['what could not be read stays', false, true, [], [1, 2, 3, 7]],
  ['what the copy of a phone may not have yet stays', true, false, ['value 1', 'value 2'], [1, 2, 3, 7]],
])('%s', async (_, isReadable, isOnline, shown, written) => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(isOnline);
  const former = [1, 2, 3];
  const presenter = make(isReadable);
  await presenter.requestSelectedItems(former);
  expect(presenter.getRows(former).map(({ name }) => name)).toEqual(shown);
  presenter.setSelectedIds(former.map(String));
  presenter.onSelectItem(presenter.toViewDto([{ id: '7', valueId: 7, name: 'value 7' }])[0]!);
  expect(presenter.toValueIds(presenter.selectedItemsIds, former)).toEqual(written);
});
