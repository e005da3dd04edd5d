import { expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Task } from '~/entities/task/Task';
import { OpenEditTask } from '../dialog/OpenEditTask';
import { DefaultTaskFilters } from '../filters/DefaultTaskFilters';
import { TaskFiltersStore } from '../filters/TaskFiltersStore';
import { tellIfHidden } from './tellIfHidden';

vi.mock('../dialog/OpenEditTask', () => ({ OpenEditTask: vi.fn() }));

test.each([
  ['that the filters hide is offered once more', { important: false }, true, 1],
  ['that has got what the filters ask for is not', { important: true }, true, 0],
  ['that was archived at once is not', { important: false }, false, 0],
])('a new task %s', async (_, fields, isStored, expected) => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(DefaultTaskFilters, 'fill').mockResolvedValue();
  TaskFiltersStore.setFiltersByValues({ important: true, owner: 'ann' });
  const task = EntityMapper.toDomainEntity(Task, { id: 'crack', ...fields });
  // Only the stored task has an author, and only the created one has the latest edits.
  const stored = EntityMapper.toDomainEntity(Task, { id: task.id, owner: 'ann', important: false });
  const getById = async () => (isStored ? stored : undefined);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  const offers: (() => void)[] = [];
  onTestFinished(notify.fill((_variant, _key, options) => void offers.push(options!.onOpen!)));

  await tellIfHidden(task);
  expect(offers).toHaveLength(expected);
  vi.mocked(OpenEditTask).mockClear();
  for (const open of offers) open();
  expect(OpenEditTask).toHaveBeenCalledTimes(expected);
});
