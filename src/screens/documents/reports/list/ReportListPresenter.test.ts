import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
// Loaded before the question, whose time is measured.
import '~/components/dialogs/confirm/askToConfirm';
import { ReportListPresenter } from './ReportListPresenter';
import type { ReportRow } from './ReportRow';

beforeAll(() => startDataSide.fill(() => Promise.resolve()));

test('"all" are the reports that are listed, and only as many are deleted as the question says', async () => {
  const shown = ['a', 'b'].map((id) => ({ id, name: `Act ${id}` }));
  let answer = (_ids: string[]) => {};
  const getAllReportsIds = vi.fn(() => new Promise<string[]>((resolve) => (answer = resolve)));
  const removeReports = vi.fn(async (ids: readonly string[]) => ids);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    getAllReportWithParams: async () => shown,
    getAllReportsIds,
  } as never);
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ removeReports } as never);
  const presenter = new ReportListPresenter();
  const close = presenter.open();
  onTestFinished(() => {
    close();
    vi.restoreAllMocks();
  });
  await expect.poll(() => presenter.list.items.length).toBe(2);

  presenter.onChangeKeyword('typed, but not searched for yet');
  presenter.setSelectedAll(true);
  expect(getAllReportsIds).toHaveBeenCalledWith(expect.objectContaining({ name: '' }));

  const removal = presenter.removeSelectedReports();
  const buttons = () => document.querySelectorAll<HTMLElement>('[role=dialog] button');
  await expect.poll(() => buttons().length).toBe(2);
  answer(['a', 'b', 'c']);
  await expect.poll(() => presenter.selection.size).toBe(3);
  buttons()[1]!.click();
  expect(await removal).toBe(true);
  expect(removeReports.mock.calls[0]![0].toSorted()).toEqual(['a', 'b']);
  expect(presenter.selection.ids).toEqual(['c']);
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
