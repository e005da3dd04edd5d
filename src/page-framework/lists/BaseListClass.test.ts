import { expect, test, vi } from 'vitest';
import { showMarkup, tap } from '../dom/testMarkup.testing';
import { BaseListClass } from './BaseListClass';

test('a tap tells its row, list and mode; showing the list again ends the deleting', () => {
  const place = showMarkup(`
    <div class="def-list-container" data-id="plans">
      <p class="n-top-content"><a class="def-list-btn-mode"></a></p><p class="def-item" data-id="7"></p>
    </div>`);
  const list = new BaseListClass();
  const onItemClick = vi.spyOn(list, 'onItemClick');
  list.prepareContent(place);
  tap(place, '.def-list-btn-mode');
  tap(place, '.def-delete-type .def-item');
  list.onShow();
  tap(place, '.def-view-type .def-item');
  expect(onItemClick.mock.calls.map(([id, listId, mode]) => [id, listId, mode].join())).toEqual([
    '7,plans,2',
    '7,plans,1',
  ]);
});
