import { expect, test } from 'vitest';
import { ReportSelection } from './ReportSelection';

function ask(selection: ReportSelection, shown: string[]) {
  let answer = (_ids: string[]) => {};
  let refuse = () => {};
  const done = selection
    .selectAll(
      shown,
      () => new Promise((resolve, reject) => ([answer, refuse] = [resolve, () => reject(new Error('no'))])),
    )
    .catch(() => 'failed');
  return { answer: (ids: string[]) => (answer(ids), done), refuse: () => (refuse(), done) };
}

test('what is unticked while all ids are asked for stays unticked', async () => {
  const selection = new ReportSelection();
  const { answer } = ask(selection, ['a', 'b', 'c']);
  expect([selection.size, selection.isSelectedAll]).toEqual([3, true]);
  selection.select('b', false);
  selection.select('c', false);
  selection.select('c', true);
  await answer(['a', 'b', 'c', 'd']);
  expect(selection.ids.toSorted()).toEqual(['a', 'c', 'd']);
});

test('an answer that comes after the selection was dropped ticks nothing', async () => {
  const selection = new ReportSelection();
  const { answer } = ask(selection, ['a']);
  selection.clear();
  selection.select('z', true);
  await answer(['a', 'b']);
  expect(selection.ids).toEqual(['z']);
});

test('without an answer the shown reports stay ticked, but are not called all', async () => {
  const selection = new ReportSelection();
  const { refuse } = ask(selection, ['a']);
  // Further rows that arrive meanwhile do not end "all": their ids may be on the way.
  selection.onRowsLoaded(['b']);
  expect(selection.isSelectedAll).toBe(true);
  expect(await refuse()).toBe('failed');
  expect([selection.ids, selection.isSelectedAll]).toEqual([['a'], false]);
});

test('a new report that nobody has ticked ends "all"', async () => {
  const selection = new ReportSelection();
  await ask(selection, ['a']).answer(['a', 'b']);
  selection.onRowsLoaded(['a', 'b']);
  expect(selection.isSelectedAll).toBe(true);
  selection.onRowsLoaded(['new', 'a', 'b']);
  expect([selection.size, selection.isSelectedAll]).toEqual([2, false]);
});
