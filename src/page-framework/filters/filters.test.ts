import { expect, onTestFinished, test, vi } from 'vitest';
import { dom } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import { settle, showMarkup, tap, textsOf } from '../dom/testMarkup.testing';
import type { FilterDefinition, ValueProcessor, ViewValue } from './FilterDefinition';
import { FilterPopupClass } from './FilterPopupClass';
import { FiltersPanelClass } from './FiltersPanelClass';
import { FilterStateTreeClass } from './FilterStateTreeClass';

type Word = (value: string) => ViewValue | Promise<ViewValue>;

/** Stored values are in lower case, internal ones in upper case. "who" is typed into a field, "late" is a switch. */
function makeDefinitions(word: Word = (value) => ({ value })) {
  const field = dom.parse('<input />');
  const base: ValueProcessor<string> = {
    toInternalValue: (stored) => String(stored).toUpperCase(),
    toExternalValue: (value) => value.toLowerCase(),
    toViewValue: String,
    toFilterViewValue: word,
    toPopupViewValue: word,
    getValue: () => 'YES',
  };
  const typed: ValueProcessor<string> = {
    ...base,
    isRequireOpenPane: true,
    getElement: () => field,
    setValue: (value) => void field.val(value),
    getValue: () => String(field.val()),
    isSelected: () => Boolean(field.val()),
  };
  const definitions: FilterDefinition[] = [
    { key: '', type: 'group', children: ['outer', 'switched-off', 'late'] },
    { key: 'outer', type: 'group', children: ['inner'] },
    { key: 'inner', type: 'group', children: ['who'] },
    { key: 'who', type: 'filter', valueProcessor: typed },
    { key: 'late', type: 'filter', valueProcessor: base },
  ];
  return { definitions, field };
}

const on = (value: string) => ({ state: 1, value });
const keysOn = (tree: FilterStateTreeClass) => tree.getItems().flatMap(({ key, state }) => (state && key ? [key] : []));

function makePanel(word?: Word) {
  const place = showMarkup('{{include(panes/filter-block)}}');
  const panel = new FiltersPanelClass();
  const heard: string[] = [];
  panel.init({
    availableFilters: makeDefinitions(word).definitions,
    onChange: () => heard.push('change'),
    onRemove: (key) => heard.push(key),
  });
  panel.prepareContent(place);
  return { place, panel, heard, chips: () => textsOf(place, '.filter-label-value') };
}

test('groups at any depth go off with their last filter', () => {
  const tree = new FilterStateTreeClass();
  tree.setFilters(makeDefinitions().definitions);
  tree.setState('who', 1);
  expect(keysOn(tree)).toEqual(['outer', 'inner', 'who']);
  tree.setState('who', 0);
  expect(keysOn(tree)).toEqual([]);
});

test('stored filters are taken over in silence; only the cross of a chip takes one off', async () => {
  const { place, panel, heard, chips } = makePanel();
  panel.updateFilters({ late: on('yes'), who: on('a & b'), unknown: on('x') });
  await settle();
  expect(chips()).toEqual(['A & B', 'YES']);
  tap(place, '.filter-label-value');
  tap(place, '[data-key=late]');
  expect([chips(), heard]).toEqual([['A & B'], ['late', 'change']]);
  expect(panel.getEnabledFilters()).toEqual({ who: 'a & b' });
  expect(panel.getAllFilters()).toEqual({ who: on('a & b'), late: { state: 0, value: 'yes' } });
});

test('late answers bring back neither an old value nor a filter that was taken off', async () => {
  const answers: (() => void)[] = [];
  const { panel, chips } = makePanel((value) => new Promise((resolve) => answers.push(() => resolve({ value }))));
  panel.updateFilters({ who: on('ann') });
  panel.updateFilters({ who: on('ben'), late: on('yes') });
  panel.removeFilter('late');
  for (const answer of answers.toReversed()) {
    answer();
    await settle();
  }
  expect(chips()).toEqual(['BEN']);
});

test('a filter whose value cannot be looked up keeps its chip', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => logged.mockRestore());
  const { panel, chips } = makePanel(() => Promise.reject(new Error('offline')));
  panel.updateFilters({ who: on('ann') });
  await settle();
  expect(chips()).toEqual(['ANN']);
});

function openPopup(given: FilterStateTreeClass) {
  const [popup, onClose, place] = [new FilterPopupClass(), vi.fn(), showMarkup('{{include(panes/filters-popup)}}')];
  popup.init({ onClose });
  popup.prepareContent(place);
  popup.setAvailableFilters(given);
  popup.showMenu();
  return { place, closings: () => onClose.mock.calls.map(([result]) => keysOn(result as FilterStateTreeClass)) };
}

const DOWN = ['open outer', 'open inner'];
const UP = ['.back-action', '.apply-me'];

test.each<[string, string, string[], string[]]>([
  ['a switch is turned by its text', '', ['open late'], ['late']],
  [
    'the box of a group that is off opens it',
    '',
    ['check outer', 'check inner', 'check who', 'type', '.apply-me', ...UP],
    ['outer', 'inner', 'who'],
  ],
  ['the box of a group that is on turns all below it off', 'ann', ['check outer'], []],
  ['the box of a filter with a value only turns it', 'ann', [...DOWN, 'check who', ...UP], []],
  ['a pane that is left empty turns nothing on', '', [...DOWN, 'open who', '.back-action', ...UP], []],
])('in the popup, %s', async (_, who, steps, expected) => {
  const { definitions, field } = makeDefinitions();
  const given = new FilterStateTreeClass();
  given.setFilters(definitions);
  if (who) given.setStatesAndValues({ who: on(who) });
  const before = keysOn(given);
  const { place, closings } = openPopup(given);

  for (const step of [...steps, '.apply-me']) {
    await settle();
    const [action, key] = step.split(' ');
    if (step === 'type') field.val('Ben');
    else
      tap(place, key ? `[data-key=${key}] .${action === 'open' ? 'open-pane-by-type' : 'change-filter-state'}` : step);
  }
  expect(closings()).toEqual([expected]);
  expect(keysOn(given)).toEqual(before);
});

test('in the popup, a tap right after a tick counts, but not one right after a row that opens a level', async () => {
  kvclick.install();
  const given = new FilterStateTreeClass();
  given.setFilters(makeDefinitions().definitions);
  const { place, closings } = openPopup(given);
  await settle();
  const press = (selector: string) => {
    for (const type of ['mousedown', 'mouseup']) {
      place.find(selector)[0]!.dispatchEvent(new MouseEvent(type, { bubbles: true }));
    }
  };
  press('[data-key=late] .change-filter-state');
  press('.apply-me');
  expect(closings()).toEqual([['late']]);
  kvclick.allowNext();
  press('[data-key=outer] .change-filter-state');
  press('.btn-close');
  expect(closings()).toHaveLength(1);
});

test('the late rows of a level that was left do not replace those of the open one', async () => {
  const answers: (() => void)[] = [];
  const { definitions } = makeDefinitions((value) => new Promise((resolve) => answers.push(() => resolve({ value }))));
  const given = new FilterStateTreeClass();
  given.setFilters(definitions);
  const { place } = openPopup(given);
  const answerAll = () => (answers.splice(0).forEach((answer) => answer()), settle());
  await answerAll();

  tap(place, '[data-key=late] .change-filter-state');
  tap(place, '[data-key=outer] .open-pane-by-type');
  await settle();
  await answerAll();
  expect(Array.from(place.find('.list-item'), ({ dataset }) => dataset.key)).toEqual(['inner']);
});
