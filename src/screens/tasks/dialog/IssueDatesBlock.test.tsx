import { endOfDay } from 'date-fns';
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { beIn } from '~/kernel/dates/beIn.testing';
import { notify } from '~/kernel/ports/notify';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import { IssueDatesBlock } from './IssueDatesBlock';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { words } from './words';

let close = () => {};

beforeAll(() => speakInTests('en'));

/** Types into a field of a task, and returns what is saved. */
async function enter(name: 'dueDate' | 'reportDate', keys: string, dueDate: Date | null = null): Promise<unknown[][]> {
  const updateTaskField = vi.fn();
  const viewModel = {
    taskFields: { dueDate: dueDate && endOfDay(dueDate).getTime() },
    rights: { canEditTask: true },
    updateTaskField,
  };
  const place = document.body.appendChild(document.createElement('div'));
  close = renderRoot(place, <IssueDatesBlock viewModel={viewModel as unknown as IssueDialogViewModel} />);
  onTestFinished(() => close());

  const field = page.getByLabelText(words.text(`issueDialog.tab.main.${name}`));
  await field.click();
  await userEvent.keyboard(`${keys}{Enter}`);
  await expect.element(field).not.toHaveFocus();
  return updateTaskField.mock.calls;
}

test.each([
  ['typed is saved', '', [['dueDate', endOfDay(new Date(2026, 11, 25)).getTime()]]],
  ['typed and erased again is not', '{Control>}a{/Control}{Backspace}', []],
  ['typed and erased in part is not', '{Backspace}{Backspace}', []],
  ['typed with a wrong year is not', '{Backspace}{Backspace}{Backspace}{Backspace}0226', []],
])('a due date that was %s', async (_, edit, saved) => {
  expect(await enter('dueDate', `25122026${edit}`)).toEqual(saved);
});

test('whoever closes an issue over half a date reads that it was not saved', async () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  for (const keys of ['200227', '2002{Control>}a{/Control}{Backspace}', '2002']) {
    await enter('dueDate', keys);
    close();
  }
  // Another program has stored this one, and nobody has typed.
  await enter('dueDate', '', new Date(226, 10, 5));
  close();
  await expect.poll(() => notices).toEqual(['The date was not saved. Due date: 20.02']);
});

test('the last day of a year is typed over a day in January, although there is no 31 November in between', async () => {
  const saved = await enter('dueDate', '{Home}3112', new Date(2026, 0, 15));
  expect(saved).toEqual([['dueDate', endOfDay(new Date(2026, 11, 31)).getTime()]]);
});

test('an order date is the same day for colleagues in other time zones, who make documents with it', async () => {
  onTestFinished(() => beIn(''));
  await beIn('Asia/Vladivostok');
  const [[, saved]] = (await enter('reportDate', '25122026')) as [[string, number]];
  for (const zone of ['Asia/Kamchatka', 'Europe/Moscow', 'Europe/Kaliningrad']) {
    await beIn(zone);
    expect(new Date(saved).getDate(), zone).toBe(25);
  }
});
