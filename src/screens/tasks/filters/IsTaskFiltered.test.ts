import { expect, onTestFinished, test, vi } from 'vitest';
import { beIn } from '~/kernel/dates/beIn.testing';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { ExtraInfoProvider } from '~/data/extra-info/ExtraInfoProvider';
import { Task } from '~/entities/task/Task';
import { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { filterTasks } from './filterTasks';
import { IsTaskFiltered } from './IsTaskFiltered';
import { filterUsers, tasksToFilter, taskFilterCases } from './taskFilterCases.testing';
import { TaskFilterProcessor } from './TaskFilterProcessor';

const users = filterUsers.map((user) => EntityMapper.toDomainEntity(User, { ...user }));
UserCollection.addUsers(users);
const entities = tasksToFilter.map((task) => EntityMapper.toDomainEntity(Task, { ...task }));

async function findPassing(tasks: readonly { id: string }[], filters: object): Promise<string[]> {
  const passes = await Promise.all(tasks.map((task) => IsTaskFiltered(task, filters)));
  return tasks.filter((_, index) => passes[index]).map(({ id }) => id);
}

test.each(taskFilterCases)('%j asks the server for %j and lets %j pass', async (filters, query, passed) => {
  onTestFinished(() => beIn(''));
  await beIn('UTC');
  const processor = new TaskFilterProcessor({ error: vi.fn() });
  const specification = processor.processFilters(filters.map(([key, value]) => ({ key, value })));
  const params = SpecificationUtils.extractParamsFromSpecification(specification).map((param) =>
    param.isFilterOperator() ? param.toFilterQueryParam() : param.toQueryParam(),
  );
  expect(Object.assign({}, ...params)).toEqual(query);

  const values = Object.fromEntries(filters);
  expect(await findPassing(entities, values)).toEqual(passed);
  // The older store keeps plain records.
  expect(await findPassing(tasksToFilter, values)).toEqual(passed);
});

test('the filters for due dates find the same days wherever a date was entered', async () => {
  onTestFinished(() => beIn(''));
  const zones = ['Europe/Kaliningrad', 'Europe/Moscow', 'Asia/Yekaterinburg', 'Asia/Kamchatka'];
  for (const zone of zones) {
    await beIn(zone);
    const tasks = [30, 31, 32].map((day) => ({
      id: String(day),
      state: 'opened',
      dueDate: new Date(2026, 11, day + 1).getTime() - 1,
    }));
    // Other programs store the start of a day.
    tasks.push({ id: 'imported', state: 'opened', dueDate: Date.UTC(2027, 0, 1) });
    for (const reader of zones) {
      await beIn(reader);
      const nextDay = new Date(2027, 0, 1).getTime();
      const passing = [{ overDueToday: nextDay }, { dueDateEnd: nextDay - 1 }, { dueDateBegin: nextDay }];
      const found = await Promise.all(passing.map((filter) => findPassing(tasks, filter)));
      expect(found, `${zone} to ${reader}`).toEqual([
        ['30', '31'],
        ['30', '31'],
        ['32', 'imported'],
      ]);
    }
  }
});

test('the text is looked for in titles and codes', async () => {
  expect(await findPassing(entities, { titleOrCode: '17' })).toEqual(['crack', 'socket']);
  expect(await findPassing(entities, { titleOrCode: 'SOCKET', onPlan: true })).toEqual([]);
});

test('tasks that are read before the people wait for their organisations', async () => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    UserCollection.cleanUsers();
    UserCollection.addUsers(users);
  });
  UserCollection.cleanUsers();
  const getAll = async () => users;
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);
  const passed = await filterTasks(entities, { assignUserOrg: 'contractor' });
  expect(passed.map(({ id }) => id)).toEqual(['crack']);
});

test('whether a task has a precept is asked once, for the tasks that pass the other filters', async () => {
  const getExtraInfo = vi.fn(async (ids: readonly string[]) => ids.map((id) => ({ id, hasReport: id === 'socket' })));
  vi.spyOn(ExtraInfoProvider, 'serviceByType').mockReturnValue({ type: 'task', getExtraInfo } as never);
  const passed = await filterTasks(entities, { havePrecept: true, titleOrCode: '17' });
  expect(passed.map(({ id }) => id)).toEqual(['socket']);
  expect(getExtraInfo.mock.calls).toEqual([[['crack', 'socket'], false]]);
});
