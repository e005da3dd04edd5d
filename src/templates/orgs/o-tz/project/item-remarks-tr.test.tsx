import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Task } from '~/entities/task/Task';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { renderRoot } from '~/components/root/renderRoot';
import { TemplateIndex } from '../../../TemplateIndex';
import { makeTaskListItem } from '~/screens/tasks/list/makeTaskListItem';
import { TaskDetails } from '~/screens/tasks/list/TaskDetails';
import { TemplateTaskRow } from '~/screens/tasks/list/TemplateTaskRow';

test('a row with its own template opens the task, and its tick only selects it', async () => {
  registerTemplates(TemplateIndex);
  const place = document.body.appendChild(document.createElement('div'));
  const archivedDate = new Date(2024, 2, 5).getTime();
  const task = EntityMapper.toDomainEntity(Task, { id: 't1', title: 'Crack & <b>', state: 'opened', archivedDate });
  const item = makeTaskListItem(task, new TaskDetails());
  const handlers = { onClick: vi.fn(), onSelectCheckbox: vi.fn(), onAction: vi.fn() };
  const row = {
    ...handlers,
    template: 'orgs/o-tz/project/item-remarks-tr',
    isRestoreMode: true,
    task: { ...item, actions: [{ kind: 'restore', disabled: false } as const], isSelected: false },
  };
  onTestFinished(renderRoot(place, <TemplateTaskRow {...row} />));
  await userEvent.click(page.getByRole('checkbox'));
  expect(place.querySelector('.deleted-date span')!.textContent).toBe('05.03.2024');
  expect(handlers.onSelectCheckbox.mock.calls).toEqual([['t1', true]]);
  expect(handlers.onClick).not.toHaveBeenCalled();
  await userEvent.click(page.getByText('Crack & <b>'));
  await userEvent.keyboard('{Enter}');
  expect(handlers.onClick.mock.calls).toEqual([['t1'], ['t1']]);
});
