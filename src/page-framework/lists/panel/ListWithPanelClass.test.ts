/*
 * Drives the list and its panel through real markup, with taps and a long press, and compares the
 * selection the owner gets with the "select all" box. Each case builds its own list with makeList,
 * whose state function reads the selected ids and the box afresh at each call.
 */
import { expect, test, vi } from 'vitest';
import { showMarkup, tap } from '../../dom/testMarkup.testing';
import { ListWithPanelClass, type ListWithPanelOptions } from './ListWithPanelClass';
import type { SelectableRow } from '../SelectableListClass';

const MARKUP = `{{include(panes/list-control)}}
  <div class="list" kv-watch='repeat(items); css(isCheckboxesHidden, {"true": "hide-checkboxes"})'>
    <p class="list-item" kv-watch="data-attr(id, id)"><i class="checkbox"></i></p>
  </div>`;

/** Items whose id is a capital letter can be selected. */
const itemsOf = (ids: string) => ids.split('').map((id) => ({ id, canSelect: id === id.toUpperCase() }));

function makeList(ids: string, options: ListWithPanelOptions<SelectableRow, SelectableRow> = {}) {
  const list = new ListWithPanelClass();
  const itemStrategy = {
    // The default stands before the spread, so an item that brings its own isSelected wins. Those
    // from itemsOf bring none, so updateItem leaves the tick of a row alone.
    createItem: (item: SelectableRow) => ({ isSelected: false, ...item }),
    updateItem: (row: SelectableRow, item: SelectableRow) => void Object.assign(row, item),
  };
  list.init({ isPanelEnabled: true, itemStrategy, ...options });
  const place = showMarkup(MARKUP);
  list.prepareContent(place);
  list.setItems(itemsOf(ids));
  const state = () => [
    list
      .getSelectedItems()
      .map(({ id }) => id)
      .join(''),
    place.find('input').prop('checked') as boolean,
  ];
  return { list, place, state };
}

test('ticks stay with their items when rows are reused, and those are what is erased', () => {
  const onRequestErase = vi.fn();
  const { list, place, state } = makeList('ABc', { onRequestErase });
  for (const id of 'Ac') tap(place, `[data-id=${id}] .checkbox`);
  list.setItems(itemsOf('BDA'));
  expect(state()).toEqual(['A', false]);
  // A is now the only row, so the same single tick counts as a full selection.
  list.setItems(itemsOf('A'));
  expect(state()).toEqual(['A', true]);
  tap(place, '.btn-erase');
  // The two outer arrays are the calls and the arguments of the one call; the innermost is the
  // selection itself.
  expect(onRequestErase.mock.calls).toMatchObject([[[{ id: 'A' }]]]);

  list.cleanSaved();
  list.setItems(itemsOf('B'));
  expect(state()).toEqual(['', false]);
});

// In AbC the b cannot be selected, yet the box shows a full selection with A and C. In ab nothing
// can, so the box must end up cleared although it was tapped.
test.each([
  ['AbC', ['AC', true]],
  ['ab', ['', false]],
])('"select all" among %s, until the boxes are hidden', (ids, selected) => {
  const { list, place, state } = makeList(ids);
  tap(place, '.select-all-checkbox');
  expect(state()).toEqual(selected);
  list.hideCheckboxes();
  list.showCheckboxes();
  expect(state()).toEqual(['', false]);
});

test('a tap opens a row; a long one reaches the owner first and then ticks it', () => {
  const heard: string[] = [];
  const { place, state } = makeList('AB', {
    onItemClick: (row) => heard.push(`open ${String(row?.id)}`),
    onItemLongTap: (row) => heard.push(`held ${row?.isSelected}`),
  });
  tap(place, '[data-id=A]');
  place.find('[data-id=B]').trigger('kvlongtap');
  expect([heard, state()]).toEqual([
    ['open A', 'held false'],
    ['B', false],
  ]);
});

test('what is asked for while the panel is disabled shows when it is enabled', () => {
  const { list, place } = makeList('A', { isPanelEnabled: false });
  const hidden = () => place.find('.list-panel.tq-hide, .hide-checkboxes').length;
  list.showCheckboxes();
  list.showControlPanel();
  // One match is the hidden panel, the other the list that hides its checkboxes; both requests are
  // only remembered so far.
  expect(hidden()).toBe(2);
  list.enableListPanel();
  expect(hidden()).toBe(0);
});
