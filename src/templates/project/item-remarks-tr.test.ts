import { expect, test } from 'vitest';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Task } from '~/entities/task/Task';
import { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { watchScope } from '~/page-framework/dom/watchScope';
import { TemplateIndex } from '../TemplateIndex';
import { makeTaskRow } from '~/screens/tasks/list/makeTaskRow';
import { TaskDetails } from '~/screens/tasks/list/TaskDetails';

test('an older row shows a task as its card does, and names as they are written', () => {
  registerTemplates(TemplateIndex);
  const user = { id: 'petrov', name: '<b>Petrov</b>', organization: 'A & B', archivedDate: 1 };
  UserCollection.addUsers([EntityMapper.toDomainEntity(User, user)]);
  const task = EntityMapper.toDomainEntity(Task, {
    ...{ id: 't1', title: `<i>${'x'.repeat(300)}`, code: '17', state: 'completed', important: true },
    ...{ assignUsers: ['petrov'], createdDate: new Date(2024, 2, 5).getTime(), ancestry: '/p:PLAN/s:SHEET' },
  });
  const row = drawTemplate('project/item-remarks-tr');
  watchScope(row, makeTaskRow(task, new TaskDetails()));
  const textOf = (selector: string) => row.find(selector).text();
  expect(textOf('[data-ui-test=remarksRowTitle]')).toBe(`<i>${'x'.repeat(297)}...`);
  expect(textOf('.assign-user-info')).toBe('<b>Petrov</b> A & B');
  expect(textOf('.due-date')).toBe('05.03.2024');
  expect(row.attr('class')!.split(' ')).toEqual(
    expect.arrayContaining(['group-completed', 'is-important', 'deleted-assign-user']),
  );
  expect(row.find('.remark-status.visible').attr('class')).toContain('x-icon-pin_draw');
});
