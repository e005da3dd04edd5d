import { expect, test } from 'vitest';
import { Task } from '~/entities/task/Task';
import { TaskUtils } from './TaskUtils';

const taskIn = (ancestry: string) => Object.assign(new Task(), { ancestry });

test('tasks are grouped by the nearest project above them', () => {
  const tasks = ['/b:PROJECT', '/b:PROJECT/a:PROJECT/p:PLAN/s:SHEET', '/b:PROJECT/f:FOLDER'].map(taskIn);
  expect(TaskUtils.getTasksProjectIds(tasks)).toEqual(['b', 'a']);
  expect(TaskUtils.getTasksByProjectId(tasks, 'b')).toEqual([tasks[0], tasks[2]]);
  expect(TaskUtils.getTasksByProjectId(undefined, 'b')).toEqual([]);
  expect(tasks.map(TaskUtils.getPlanId)).toEqual([undefined, 'p', undefined]);
});

test.each([
  ['a task without a place', new Task(), true],
  ['a task with one', Object.assign(new Task(), { points: [{ x: 1, y: 2 }] }), false],
  ['a task that names its former place', { from: 'sheet', points: [] }, true],
  ['a record that lacks the points', {}, false],
  ['no task', undefined, false],
])('%s, moved or not', (_, task, isMoved) => expect(TaskUtils.isMovedTask(task)).toBe(isMoved));
