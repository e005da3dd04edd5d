import { expect, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import { dom } from '~/page-framework/dom/dom';
import { project, setPlaces } from '~/page-framework/project/testPlaces.testing';
import type { TaskState } from '~/vocabulary/TaskState';
import { RemarksListClass } from './RemarksListClass';
import { TaskListViewModel } from './TaskListViewModel';

vi.mock('~/kernel/device/AwaitDeviceStart', () => ({ AwaitDeviceStart: async () => {} }));
startDataSide.fill(async () => {});

test('a count that comes late is not shown for the next sheet of the same project', async () => {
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
  const content = dom.parse('<div><i kv-watch="escape(openedCount)"></i><p class="remarks-list"></p></div>');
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
  await expect.poll(() => content.find('i').text()).toBe('5');
});
