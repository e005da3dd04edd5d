import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import type { MspTask } from '~/offline-store/ms-project/MspTask';
import type { ListItem } from '~/page-framework/lists/ItemStrategy';
import { findReadOnlyReason } from './findReadOnlyReason';

/** How a task of a schedule is shown. */
export interface MspTaskRow extends ListItem {
  id: string;
  state: string;
  outlinePosition: string;
  /** 1 for the topmost tasks. */
  level: number;
  escapedName: EscapedHtml;
  syncState: string;
  start?: number;
  finish?: number;
  percentComplete: number;
  openedTasks: number;
  completedTasks: number;
  verifiedTasks: number;
  isReadOnly: boolean;
}

export function toMspTaskRow(task: MspTask): MspTaskRow {
  const { id, state = '', outlinePosition = '', escapedName = escapeHtml(''), start, finish } = task;
  return {
    ...{ id, state, outlinePosition, escapedName, start, finish },
    level: outlinePosition.split('.').length,
    syncState: MsProjectTaskHelper.getSyncState(task),
    percentComplete: task.percentComplete ?? 0,
    openedTasks: task.openedTasks,
    completedTasks: task.completedTasks,
    verifiedTasks: task.verifiedTasks,
    isReadOnly: Boolean(findReadOnlyReason(MsProjectTaskHelper.getMspTaskProjectId(task))),
  };
}
