import { afterEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Task } from '~/entities/task/Task';
import { Route } from '~/page-framework/router/Route';
import { TaskUtils } from '../TaskUtils';
import { TaskFieldForceChecker } from './TaskFieldForceChecker';

const goTo = (address: string) => {
  Route.pushState(address);
  Route.startRoute();
  return TaskFieldForceChecker.monitorRoute();
};

afterEach(() => {
  AppConfig.importantTaskFields = undefined;
  vi.restoreAllMocks();
});

test('nobody is led to the unfinished task of another tab', async () => {
  AppConfig.importantTaskFields = ['dueDate'];
  const readTask = vi.spyOn(TaskUtils, 'getTaskById').mockResolvedValue(undefined);
  await goTo('/edit-task/task-id=t1');
  const tab = Object.entries(sessionStorage) as [string, string][];
  sessionStorage.clear();
  await goTo('/project-remarks/pj=1');
  expect(readTask).not.toHaveBeenCalled();
  for (const [key, value] of tab) sessionStorage.setItem(key, value);
  await goTo('/project-remarks/pj=1');
  expect(readTask).toHaveBeenCalledWith('t1');
});

/** A task without a due date, which the user may edit. */
function requireDueDate(): void {
  AppConfig.importantTaskFields = ['dueDate'];
  vi.spyOn(TaskUtils, 'getTaskById').mockResolvedValue(new Task());
  vi.spyOn(TaskUtils, 'canEditTask').mockReturnValue(true);
  vi.spyOn(EntityUtils, 'isOwn').mockResolvedValue(true);
}

test.each([
  ['to another page is led back', '/project-remarks/pj=1', '/edit-task/task-id=t1'],
  ['to fill in a field may go on', '/select-user/pj=1', '/select-user/pj=1'],
  ['to pin the task on a plan may go on', '/editor/pl=1/bind-task=t1', '/editor/pl=1/bind-task=t1'],
])('who leaves an unfinished task %s', async (_, address, expected) => {
  requireDueDate();
  await goTo('/edit-task/task-id=t1');
  await goTo(address);
  expect(Route.location()).toBe(expected);
});

test('who has opened a dialog meanwhile is led back only from the next page', async () => {
  requireDueDate();
  await goTo('/edit-task/task-id=t1');
  const close = Route.closeOnBack(() => {});
  await goTo('/project-remarks/pj=1');
  expect(Route.location()).toBe('/project-remarks/pj=1');
  close();
  await goTo('/project-works/pj=1');
  expect(Route.location()).toBe('/edit-task/task-id=t1');
});
