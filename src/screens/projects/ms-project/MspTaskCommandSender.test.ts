import { afterEach, expect, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { MspTaskCommandSender } from './MspTaskCommandSender';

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
