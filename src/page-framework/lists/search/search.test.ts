import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { Elements } from '../../dom/dom';
import { showMarkup, tap, textsOf } from '../../dom/testMarkup.testing';
import { SearcherClass } from './SearcherClass';
import { SearchInputPaneClass } from './SearchInputPaneClass';
import { SearchListBoxPageClass } from './SearchListBoxPageClass';

const FIELD = '{{include(panes/search-block)}}';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A string is typed, a number lets that many milliseconds pass, and null taps the clear button. */
type Step = string | number | null;

function play(place: Elements, steps: readonly Step[]): void {
  for (const step of steps) {
    if (step === null) tap(place, '.btn-search-clean');
    else if (typeof step === 'number') vi.advanceTimersByTime(step);
    else place.find('input').val(step)[0]!.dispatchEvent(new Event('input'));
  }
}

test.each<[string, Step[], string[]]>([
  ['typing', ['a', 900, ' ab ', 900, 'abcdefg', 1000], ['abcde']],
  ['pasted blanks', ['a \t b', 1000], ['a b']],
  ['clearing during the wait', ['ab', 500, null, 1000], ['cleared']],
  ['the same text after clearing', ['ab', 1000, null, 'ab', 1000], ['ab', 'cleared', 'ab']],
])('the search of a list: %s', (_, steps, expected) => {
  const heard: string[] = [];
  const place = showMarkup(FIELD);
  place.find('input').attr('maxlength', 5);
  const searchParams = { onDone: (text: string) => heard.push(text), onClear: () => heard.push('cleared') };
  new SearcherClass({ searchParams }).prepareContent(place);
  play(place, steps);
  expect(heard).toEqual(expected);
});

test('it ends in another folder, and for the next user', () => {
  let folder = 'a';
  const place = showMarkup(FIELD);
  const searcher = new SearcherClass({ getCurrentParentId: () => folder });
  searcher.prepareContent(place);
  const after = (id: string) => ((folder = id), searcher.onRouteChanged(), searcher.getSearchValue());
  after('a');
  play(place, ['roof', 1000]);
  expect([after('a'), after('b')]).toEqual(['roof', '']);
  play(place, ['wall', 1000]);
  Broadcast.trig(CalverinEvents.onLogout);
  expect([place.find('input').val(), after('b')]).toEqual(['', '']);
});

test('it ends when its page is drawn again, with an empty field', () => {
  const searcher = new SearcherClass();
  const place = showMarkup(FIELD);
  searcher.prepareContent(place);
  play(place, ['roof', 1000]);
  searcher.prepareContent(showMarkup(FIELD));
  expect(searcher.getSearchValue()).toBe('');
});

test('a bound field tells each change once, and nothing of a soft reset', () => {
  const onChange = vi.fn();
  const place = showMarkup(FIELD);
  const pane = new SearchInputPaneClass();
  pane.init({ onChange });
  pane.prepareContent(place);
  play(place, [' a ', 1000, null, 1000, 'b']);
  pane.softReset();
  play(place, [1000]);
  expect(onChange.mock.calls).toEqual([['a'], ['']]);
});

test('a popup shows the results of the newest search, with names as they are', async () => {
  const answers: ((found: { id: number; name: string }[]) => void)[] = [];
  const place = showMarkup(`${FIELD}<p kv-watch="repeat(items)"><b kv-watch="escape(viewTitle)"></b></p>`);
  const list = new SearchListBoxPageClass();
  const serviceMethod = () => new Promise<{ id: number }[]>((resolve) => answers.push(resolve));
  list.init({ serviceMethod, sortField: 'viewTitle', sortAsRevert: true });
  list.prepareDomContent(place);
  list.onShow();
  play(place, ['a', 1000]);
  answers[1]!(['Ann', 'A & B'].map((name, id) => ({ id, name })));
  answers[0]!([{ id: 7, name: 'Ben' }]);
  await vi.runAllTimersAsync();
  expect(textsOf(place, 'b')).toEqual(['A & B', 'Ann']);
});
