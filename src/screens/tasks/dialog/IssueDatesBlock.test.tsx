import { endOfDay } from 'date-fns';
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import { IssueDatesBlock } from './IssueDatesBlock';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { words } from './words';

beforeAll(() => speakInTests('en'));

test.each([
  ['typed is saved', '', [['dueDate', endOfDay(new Date(2026, 11, 25)).getTime()]]],
  ['typed and erased again is not', '{Control>}a{/Control}{Backspace}', []],
  ['typed and erased in part is not', '{Backspace}{Backspace}', []],
])('a due date that was %s', async (_, edit, saved) => {
  const updateTaskField = vi.fn();
  const viewModel = { taskFields: { dueDate: null }, rights: { canEditTask: true }, updateTaskField };
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(renderRoot(place, <IssueDatesBlock viewModel={viewModel as unknown as IssueDialogViewModel} />));

  const field = page.getByLabelText(words.text('issueDialog.tab.main.dueDate'));
  await field.click();
  await userEvent.keyboard(`25122026${edit}{Enter}`);
  await expect.element(field).not.toHaveFocus();
  expect(updateTaskField.mock.calls).toEqual(saved);
});
