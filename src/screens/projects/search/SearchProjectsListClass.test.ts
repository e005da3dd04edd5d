import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { translate } from '~/i18n/translate';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { dom } from '~/page-framework/dom/dom';
import { SearchProjectsListClass } from './SearchProjectsListClass';

const [template] = Object.values(
  import.meta.glob<string>('/src/templates/search/tab-search-result.html', {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
);

beforeAll(() => speakInTests('en'));

const work = (name: string, dates: object = {}) => ({
  id: name,
  type: 'project' as const,
  ancestry: '/',
  name,
  ...dates,
});

function makeList() {
  const content = dom.parse(template!);
  const list = new SearchProjectsListClass(3, () => {});
  list.prepareContent(content);
  list.onShow();
  const texts = (selector: string) =>
    content
      .find(selector)
      .toArray()
      .map((element) => element.innerHTML);
  return { list, texts };
}

test.each([
  ['en', 3, undefined, 3, undefined],
  ['ru', 5, 'Еще 2 элемента', 5, undefined],
  [
    'en',
    40,
    'See 22 Structure elements of 40 Structure elements',
    25,
    'Showing 25 Structure elements of 40 Structure elements',
  ],
  ['ru', 31, 'Еще 22 элемента из 31 элемента', 25, 'Найдено 31 элемента. Показано 25.'],
])('%s, %i found: "%s"', (language, found, rest, rows, counter) => {
  translate.setLang(language);
  const { list, texts } = makeList();
  list.setSearchResult(Array.from({ length: found }, (_, index) => work(`w${index}`)));
  expect(texts('[data-id]')).toHaveLength(Math.min(found, 3));
  expect(texts('.open-search-projects-page:not(.tq-hide) .def-title-sub-b')[0]).toBe(rest);

  list.setMax(0);
  expect(texts('[data-id]')).toHaveLength(rows);
  expect(texts('.showed-items-counter:not(.tq-hide)')[0]).toBe(counter);
});

test('a search without a result says so, collapsed and expanded; before it there is nothing to say', () => {
  translate.setLang('en');
  const { list, texts } = makeList();
  const shown = () => texts(':is(.n-empty-list, .showed-items-counter):not(.tq-hide)');
  expect(shown()).toHaveLength(0);
  list.setSearchResult([], ['roof']);
  expect(shown()).toHaveLength(1);
  list.setMax(0);
  expect(shown()).toHaveLength(1);
});

test('works of the same name are told apart by their buildings', () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(ProjectsCollection, 'walkToRoot').mockImplementation((id, visit) => void visit({ id, name: id } as never));
  const { list, texts } = makeList();
  list.setSearchResult(['House 1', 'House 2'].map((parentId) => work('Roof', { parentId })));
  expect(texts('[data-id] .def-title-sub-b')).toEqual(['House 1', 'House 2']);
});

test('dated works come first, and the marks follow the words while the works stay', () => {
  const { list, texts } = makeList();
  const [startDate, endDate] = [new Date(2024, 2, 5).getTime(), new Date(2025, 0, 9).getTime()];
  const works = [work('b roof', { endDate }), work('c roof', { startDate, endDate }), work('a roof')];
  list.setSearchResult(works, ['ro']);
  list.setSearchResult(works, ['roof']);
  expect(texts('[data-id] .def-title-sub-t')).toEqual(['c <b>roof</b>', 'a <b>roof</b>', 'b <b>roof</b>']);
  expect(texts('[data-id] .def-title-sub-b')).toEqual(['05.03.2024 - 09.01.2025', '', ' - 09.01.2025']);
});
