/*
 * Exercises the list through markup and real events: which arguments a row tap passes on, and how
 * long a search text lives.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ApplicationState } from '~/access/ApplicationState';
import { showMarkup, tap } from '../dom/testMarkup.testing';
import { BaseListClass } from './BaseListClass';
import { SEARCH_DELAY_MS } from './search/SEARCH_DELAY_MS';

test('a tap tells its row, list and mode; showing the list again ends the deleting', () => {
  const place = showMarkup(`
    <div class="def-list-container" data-id="plans">
      <p class="n-top-content"><a class="def-list-btn-mode"></a></p><p class="def-item" data-id="7"></p>
    </div>`);
  const list = new BaseListClass();
  const onItemClick = vi.spyOn(list, 'onItemClick');
  list.prepareContent(place);
  // The container has no `data-mode` yet, which counts as view, so this tap switches it to delete
  // mode.
  tap(place, '.def-list-btn-mode');
  tap(place, '.def-delete-type .def-item');
  list.onShow();
  tap(place, '.def-view-type .def-item');
  // The last number is the mode: 2 after the mode button, then 1 because `onShow` puts the
  // container back to view.
  expect(onItemClick.mock.calls.map(([id, listId, mode]) => [id, listId, mode].join())).toEqual([
    '7,plans,2',
    '7,plans,1',
  ]);
});

test('a search lasts while the user looks at something else, but not in another project', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  const current = vi.spyOn(ApplicationState, 'getCurrentParentId').mockReturnValue('north');
  const place = showMarkup('{{include(panes/search-block)}}');
  const list = new BaseListClass({ search: true });
  list.prepareContent(place);
  // Hides the list, changes the project and shows it again, then reads both the field and the
  // searcher, which must agree.
  const returnTo = (id: string) => {
    list.onHide();
    current.mockReturnValue(id);
    list.onShow();
    return [place.find('input').val(), list.getSearchValue()];
  };
  list.onShow();
  place.find('input').val('roof')[0]!.dispatchEvent(new Event('input'));
  vi.advanceTimersByTime(SEARCH_DELAY_MS);
  expect(returnTo('north')).toEqual(['roof', 'roof']);
  expect(returnTo('south')).toEqual(['', '']);
});
