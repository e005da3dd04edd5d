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

test.each<[string, (selection: ReportSelection) => void, string[]]>([
  ['the selection was dropped', (selection) => selection.clear(), ['z']],
  ['the last tick was taken back', (selection) => ['own', 'a'].forEach((id) => selection.select(id, false)), ['z']],
  ['other reports are listed', (selection) => selection.onListRestarted(), ['z', 'own']],
])('an answer ticks nothing after %s', async (_, act, left) => {
  const selection = new ReportSelection();
  selection.select('own', true);
  const { answer } = ask(selection, ['own', 'a']);
  act(selection);
  selection.select('z', true);
  await answer(['own', 'a', 'b']);
  expect([selection.ids, selection.isSelectedAll]).toEqual([left, false]);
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
