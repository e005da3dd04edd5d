import { afterEach, expect, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { MspTaskCommandSender } from './MspTaskCommandSender';

const download = vi.hoisted(() => {
  let end = () => {};
  return { code: new Promise<void>((resolve) => (end = resolve)), end };
});
const dialog = { showDialog: () => {}, initData: async () => {} };
vi.mock('../../tasks/dialog/drawIssueDialog', async () => {
  await download.code;
  return { drawIssueDialog: () => dialog };
});

afterEach(() => void vi.restoreAllMocks());

test('an impatient second tap creates no second issue, but after a failure the next one tries again', async () => {
  const restore = notify.fill(() => {});
  let fail = (_failure: Error) => {};
  const createTask = vi.fn(() => new Promise((_, reject) => (fail = reject)));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ createTask } as never);
  MspTasksCollection.setNewList([{ id: 'a', ancestry: '/p:PROJECT' }]);
  const tap = async () => {
    MspTaskCommandSender.sendTask('a');
    await new Promise((resolve) => setTimeout(resolve));
  };
  await tap();
  await tap();
  expect(createTask).toHaveBeenCalledTimes(1);
  fail(new Error('refused'));
  await tap();
  await tap();
  expect(createTask).toHaveBeenCalledTimes(2);
  restore();
});

test('a tap creates no second issue while the dialog that opens the first one is being downloaded', async () => {
  const createTask = vi.fn(async () => ({}));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ createTask } as never);
  const showDialog = vi.spyOn(dialog, 'showDialog');
  MspTasksCollection.setNewList([{ id: 'b', ancestry: '/p:PROJECT' }]);
  MspTaskCommandSender.sendTask('b');
  await new Promise((resolve) => setTimeout(resolve));
  MspTaskCommandSender.sendTask('b');
  download.end();
  await expect.poll(() => showDialog).toHaveBeenCalled();
  expect(createTask).toHaveBeenCalledTimes(1);
  await expect
    .poll(() => {
      MspTaskCommandSender.sendTask('b');
      return createTask;
    })
    .toHaveBeenCalledTimes(2);
});
