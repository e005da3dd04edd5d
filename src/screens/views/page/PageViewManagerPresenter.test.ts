import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as browserPage } from 'vitest/browser';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { FilterValue } from '../picker/FilterValue';
import { PageViewManagerPresenter } from './PageViewManagerPresenter';

const filters: ViewFilterDefinition[] = [
  { type: 'text', title: 'Title', params: { title: '' } },
  { type: 'view', title: 'Floor', inSidebar: true, params: { floor: [] } },
  { type: 'view', title: 'Room', inSidebar: true, params: { room: [] } },
];

beforeEach(() => browserPage.viewport(1280, 720));

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function openView() {
  const steps: unknown[] = [];
  const display = {
    showView: async () => void steps.push('show'),
    setIsFilterSelected: (isSelected: boolean) => steps.push(isSelected),
    updateView: (applied: ViewFilterDefinition[]) => steps.push(applied.map(({ params }) => params)),
    clearView: () => steps.push('clear'),
  };
  vi.spyOn(DiContainer, 'isBound').mockReturnValue(true);
  vi.spyOn(DiContainer, 'get').mockReturnValue(display);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    getById: async (id: string) => ({ id, title: 'Remarks', class: 'List', filters }),
    getReportTemplates: async () => [],
  } as never);
  const page = new PageViewManagerPresenter();
  await page.init('v', document.body);
  return { page, steps };
}

const choose = (page: PageViewManagerPresenter, index: number, value: unknown) =>
  page.onChangeFilter({
    index,
    checked: true,
    value: FilterValue.set(page.filters[index]!.value, value),
  });

test('a view lists nothing until its first filter for the sidebar is set, and a burst of changes is one reload', async () => {
  const { page, steps } = await openView();
  vi.useFakeTimers();
  expect([page.sidebarFilter?.value.title, page.renderFilters.length, steps]).toEqual(['Floor', 2, [false, 'show']]);

  steps.length = 0;
  choose(page, 1, [{ id: '1' }]);
  choose(page, 1, [{ id: '1' }, { id: '2' }]);
  choose(page, 0, 'crack');
  vi.advanceTimersByTime(300);
  expect(steps.at(-1)).toEqual([{ title: 'crack' }, { floor: [{ id: '1' }, { id: '2' }] }]);
  expect(steps.filter(Array.isArray)).toHaveLength(1);

  page.onClearAllFilters();
  vi.advanceTimersByTime(300);
  expect(steps.at(-1)).toEqual([{ floor: [{ id: '1' }, { id: '2' }] }]);

  choose(page, 0, 'leak');
  page.unmount();
  vi.advanceTimersByTime(300);
  expect(steps.at(-1)).toBe('clear');
});

test('a narrow screen has no sidebar, and offers its filter in the dialog', async () => {
  const { page } = await openView();
  await browserPage.viewport(390, 720);
  await expect.poll(() => page.renderFilters.map(({ value }) => value.title)).toEqual(['Title', 'Floor', 'Room']);
});

test('a document gets the filters, and the items only when it was asked for them', async () => {
  const { page } = await openView();
  choose(page, 1, [{ id: '1' }]);
  page.onClickReport({ ids: ['a'] });
  expect(page.reportParams).toEqual({ floor: ['1'], ids: ['a'] });
  page.closeCreateReportDialog();
  expect(page.reportParams).toEqual({ floor: ['1'] });
  page.unmount();
});

test('the title of a mode stands in for that of the view, and its actions rest meanwhile', async () => {
  const { page } = await openView();
  const look = () => [page.viewTitle, page.disableActions];
  page.setTitle('Creation');
  expect(look()).toEqual(['Creation', true]);
  page.setTitle('');
  expect(look()).toEqual(['Remarks', false]);
  page.unmount();
});
