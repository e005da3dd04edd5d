import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Task } from '~/entities/task/Task';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { IssueDialogViewModel } from './IssueDialogViewModel';

function stubTask(updateTask: () => Promise<unknown>): Task {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  const task = EntityMapper.toDomainEntity(Task, { id: 'crack', title: 'old' });
  const none = async () => [];
  const reads = { getById: async () => task, getAll: none, getByIds: none, getByParentPath: none, getWhere: none };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ ...reads, isExist: async () => false } as never);
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ updateTask } as never);
  return task;
}

test('whoever waits for the dialog gets the task as the user has left it, also before the server has answered', async () => {
  const task = stubTask(() => new Promise(() => {}));
  const dialog = new IssueDialogViewModel();
  const onClose = vi.fn();
  dialog.showDialog();
  await dialog.initData(task.id, { onClose });
  void dialog.updateTask({ title: 'new' });
  dialog.close();
  expect(onClose.mock.calls).toEqual([[expect.objectContaining({ id: task.id, title: 'new' })]]);
});

test.each([
  ['is sent again for the same user', 'ann', 2],
  ['is not sent as the next user', 'ben', 1],
])('a text whose save was cut off by the end of the session %s', async (_, nextId, calls) => {
  const updateTask = vi.fn(() => Promise.reject());
  const task = stubTask(updateTask);
  const userId = vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('ann');

  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  const saving = dialog.updateTask({ title: 'new' });
  userId.mockReturnValue(null);
  Broadcast.trig(CalverinEvents.onLogout);
  await saving;

  userId.mockReturnValue(nextId);
  dialog.showDialog();
  await dialog.initData(task.id);
  expect(updateTask).toHaveBeenCalledTimes(calls);
});
