import { expect, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import type { ReportParams } from '~/entities/report/ReportController';
import type { Task } from '~/entities/task/Task';
import { dom } from '~/page-framework/dom/dom';
import { project, setPlaces } from '~/page-framework/project/testPlaces.testing';
import type { TaskState } from '~/vocabulary/TaskState';
import { openReportCreator } from '../../documents/reports/creator/openReportCreator';
import type { ChosenReport } from '../../documents/reports/creator/ReportCreatorViewModel';
import { TaskFiltersStore } from '../filters/TaskFiltersStore';
import { RemarksListClass } from './RemarksListClass';
import { TaskListViewModel } from './TaskListViewModel';

vi.mock('../../documents/reports/creator/openReportCreator', () => ({ openReportCreator: vi.fn() }));
vi.mock('~/kernel/device/AwaitDeviceStart', () => ({ AwaitDeviceStart: async () => {} }));
startDataSide.fill(async () => {});

test('a count that comes late is not shown for the next sheet, and one for a former search is marked', async () => {
  setPlaces({}, [project('a')]);
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('a');
  const viewModel = new TaskListViewModel(new Map(), { onSelectItem: () => {} });
  vi.spyOn(viewModel, 'initList').mockReturnValue(() => {});
  vi.spyOn(viewModel, 'onShow').mockReturnValue();
  const answers: ((counts: Map<TaskState, number>) => void)[] = [];
  vi.spyOn(viewModel, 'getTasksCountByType').mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  const list = new RemarksListClass(viewModel);
  list.init({ isPartOfPlace: true });
  const content = dom.parse(
    `<div><i kv-watch='escape(openedCount); css(isCounting, {"true": "old"})'></i><p class="remarks-list"></p></div>`,
  );
  const shown = () => content.find('i').text() + content.find('i').attr('class');
  list.prepareContent(content);
  const open = () => {
    list.onShow();
    return list.updateList();
  };

  await open();
  await expect.poll(() => answers.length).toBe(1);
  list.onHide();
  await open();
  answers[0]!(new Map([['opened', 7]]));
  await expect.poll(() => answers.length).toBe(2);
  expect(content.find('i').text()).toBe('');
  answers[1]!(new Map([['opened', 5]]));
  await expect.poll(shown).toBe('5');

  list.onSearchDone();
  await expect.poll(() => answers.length).toBe(3);
  expect(shown()).toBe('5old');
  answers[2]!(new Map([['opened', 1]]));
  await expect.poll(shown).toBe('1');
  list.onHide();
});

test('a document holds the tasks that the list shows, though the filters have changed since', async () => {
  setPlaces({}, [project('a')]);
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('a');
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.spyOn(Acl, 'hasAccessByEntity').mockReturnValue(true);
  const createReport = vi.fn(async (_report: ReportParams) => ({}));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ createReport } as never);
  const stored = vi.spyOn(TaskFiltersStore, 'processFiltersValues');
  stored.mockImplementation((values) => Boolean(Object.assign(values, { important: true })));
  const viewModel = new TaskListViewModel(new Map(), { onSelectItem: () => {} });
  vi.spyOn(viewModel, 'initList').mockReturnValue(() => {});
  vi.spyOn(viewModel, 'tasks', 'get').mockReturnValue([{ id: 't', ancestry: '/a:PROJECT' } as Task]);
  const listed = vi.spyOn(viewModel, 'onShow').mockReturnValue();
  const list = new RemarksListClass(viewModel);
  list.init({ isPartOfPlace: true });
  const content = dom.parse('<div><i class="btn-report-download"></i><p class="remarks-list"></p></div>');
  list.prepareContent(content);
  list.onShow();
  await expect.poll(() => listed.mock.calls.length).toBe(1);

  stored.mockReturnValue(false);
  content.find('i').trigger('kvclick');
  // A link has led to another project while the user filled in the form.
  vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('b');
  vi.mocked(openReportCreator).mock.lastCall![0].onApply({ reportKind: 'excel' } as ChosenReport);
  const filters = { important: true, state: ['opened'] };
  expect(createReport.mock.lastCall![0]).toMatchObject({ projectId: 'a', filters });
  list.onHide();
});
