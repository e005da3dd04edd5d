import { flushSync } from 'react-dom';
import { useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderRoot } from '../root/renderRoot';
import { commandMenuDialogHelper } from './commandMenuDialogHelper';
import { SlidingDialogPanel } from './SlidingDialogPanel';

const OPTIONS = [
  { id: '0', group: 'NAVIGATION', title: 'Report list (rev. 2)' },
  { id: '1', group: 'ACTIONS', title: 'Create <b>', data: [{ id: '0', title: 'Roofing' }] },
  { id: '2', group: 'NAVIGATION', title: 'Tasks' },
  { id: '3', group: 'OTHER', title: 'Help' },
];
const NAVIGATION = 'common:commandMenu.group.navigation';
const ACTIONS = 'common:commandMenu.group.actions';

test.each([
  [
    '',
    [
      [NAVIGATION, 'Report list (rev. 2)', 'Tasks'],
      [ACTIONS, 'Create <b>'],
      ['', 'Help'],
    ],
  ],
  [
    'RE',
    [
      [NAVIGATION, '<mark>Re</mark>port list (<mark>re</mark>v. 2)'],
      [ACTIONS, 'C<mark>re</mark>ate <b>'],
    ],
  ],
  ['(rev.', [[NAVIGATION, 'Report list <mark>(rev.</mark> 2)']]],
  ['.*', []],
])('the commands found by %j', (search, groups) => {
  const found = commandMenuDialogHelper.getMenuOptionsToRender(OPTIONS, search)!;
  expect(Object.entries(found).map(([key, options]) => [key, ...options.map(({ title }) => title)])).toEqual(groups);
});

test('a menu that is closed while a level slides in opens on the first level again', () => {
  function Owner() {
    const [isOpen, setIsOpen] = useState(true);
    const search = { searchValue: '', onChangeSearchValue: () => {} };
    return (
      <>
        <button id="toggle" onClick={() => setIsOpen(!isOpen)} />
        <SlidingDialogPanel {...search} isOpen={isOpen} onClose={() => {}} menuOptions={OPTIONS} />
      </>
    );
  }
  const place = document.body.appendChild(document.createElement('div'));
  flushSync(() => onTestFinished(renderRoot(place, <Owner />)));
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const rows = () => [...document.querySelectorAll<HTMLElement>('li > *')];
  const toggle = () => flushSync(() => document.getElementById('toggle')!.click());

  flushSync(() => rows()[2]!.click());
  toggle();
  flushSync(() => void vi.advanceTimersByTime(1000));
  toggle();
  expect(rows().map(({ textContent }) => textContent)).toEqual(['Report list (rev. 2)', 'Tasks', 'Create <b>', 'Help']);
});
