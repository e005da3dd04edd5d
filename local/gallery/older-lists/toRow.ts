/*
 * Turns a task into the row that the sample lists show, with a title, a note and the look of its
 * state. LOOKS also gives readGroups the titles of its groups.
 */
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import type { Task } from '~/entities/task/Task';
import type { SelectableRow } from '~/page-framework/lists/SelectableListClass';
import { TaskState } from '~/vocabulary/TaskState';
import { t } from '../t';

/**
 * A state needs an entry here before toRow can take a task in it, as the look is used unchecked.
 */
export const LOOKS: Readonly<Record<string, { state: string; name: [russian: string, english: string] }>> = {
  [TaskState.OPENED]: { state: 'n-opened', name: ['Открыто', 'Open'] },
  [TaskState.COMPLETED]: { state: 'n-completed', name: ['Устранено', 'Complete'] },
  [TaskState.VERIFIED]: { state: 'n-verified', name: ['Проверено', 'Verified'] },
};

export interface TaskRow extends SelectableRow {
  title: string;
  note: string;
  state: string;
}

export function toRow({ id, title, code, state, dueDate }: Task): TaskRow {
  const look = LOOKS[state]!;
  const due = dueDate ? t('до ', 'due ') + TimeProcessor.format(dueDate, 'dd.mm.yyyy') : '';
  // Empty parts drop out with their separators: code 12, open and without a due date, gives "12 ·
  // Open".
  const note = [code, t(...look.name), due].filter(Boolean).join(' · ');
  return {
    id,
    title: title ?? '',
    note,
    state: look.state,
    canSelect: state !== TaskState.VERIFIED,
    isSelected: false,
  };
}
