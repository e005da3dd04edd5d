import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { User } from '~/entities/user/User';
// Loaded before the question, whose time is measured.
import '~/components/dialogs/confirm/askToConfirm';
import { ReportEvents } from '~/vocabulary/events/entities/ReportEvents';
import { ReportListPresenter } from './ReportListPresenter';
import type { ReportRow } from './ReportRow';

beforeAll(() => startDataSide.fill(() => Promise.resolve()));

test('"all" are the reports that the typed text and the filter find, and as many are deleted as the question says', async () => {
  const stored = ['Act 1', 'Act 2', 'Act 3', 'Act 4', 'Plan 5'].map((name) => ({ id: name, name, owner: 'ann' }));
  const find = async ({ name, owner }: QueryParams) =>
    stored.filter((report) => report.name.toLowerCase().includes(String(name)) && report.owner === owner);
  let answer = () => {};
  const held = new Promise<void>((resolve) => (answer = resolve));
  const getAllReportsIds = vi.fn(async (query: QueryParams) => {
    const ids = (await find(query)).map(({ id }) => id);
    await held;
    return ids;
  });
  const getAllReportWithParams = vi.fn(async (query: QueryParams) => (await find(query)).slice(0, 2));
  const removeReports = vi.fn(async (ids: readonly string[]) => ids);
  const query = { getAllReportWithParams, getAllReportsIds, getByIds: async () => [] };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ removeReports } as never);
  const presenter = new ReportListPresenter();
  const close = presenter.open();
  onTestFinished(() => {
    close();
    vi.restoreAllMocks();
  });

  presenter.setFilterOwnerParams({ id: 'ann' } as User);
  presenter.applyFilterParams();
  await expect.poll(() => presenter.list.items.length).toBe(2);
  presenter.onChangeKeyword(' ACT ');
  presenter.setSelectedAll(true);
  await expect.poll(() => presenter.list.items.length).toBe(2);
  const { offset: _, limit: __, ...listed } = getAllReportWithParams.mock.lastCall![0];
  expect(getAllReportsIds.mock.lastCall![0]).toEqual(listed);
  Broadcast.trig(ReportEvents.onDeleted, { 'Act 3': 'Act 3' } as never);
  answer();
  await expect.poll(() => presenter.selection.size).toBe(3);
  presenter.onSelectReport({ ...stored[0]!, ownerId: 'ann' } as never, false);

  const removal = presenter.removeSelectedReports();
  const dialog = () => document.querySelector<HTMLElement>('[role=dialog]');
  await expect.poll(() => dialog()?.textContent).toContain(' 2');
  presenter.onSelectReport({ ...stored[4]!, ownerId: 'ann' } as never, true);
  dialog()!.querySelectorAll('button')[1]!.click();
  expect(await removal).toBe(true);
  expect(removeReports.mock.lastCall![0].toSorted()).toEqual(['Act 2', 'Act 4']);
  expect(presenter.selection.ids).toEqual(['Plan 5']);
});

test('the view of the ticked reports ends with the last tick', () => {
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByIds: async () => [] } as never);
  onTestFinished(() => void vi.restoreAllMocks());
  const presenter = new ReportListPresenter();
  const [one, two] = ['a', 'b'].map((id) => ({ id }) as ReportRow);
  presenter.onSelectReport(one!, true);
  presenter.onSelectReport(two!, true);
  presenter.showSelection(true);
  const isShown = [two!, one!].map((row) => {
    presenter.onSelectReport({ ...row, name: '' }, false);
    return presenter.isSelectionShown;
  });
  expect(isShown).toEqual([true, false]);
});
