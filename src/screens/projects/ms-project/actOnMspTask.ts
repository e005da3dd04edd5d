import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { notify } from '~/kernel/ports/notify';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageCatcher } from '~/page-framework/pages/PageCatcher';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { findReadOnlyReason } from './findReadOnlyReason';
import { MspTaskCommandSender } from './MspTaskCommandSender';
import { MspTaskPercentRule } from './MspTaskPercentRule';

type DateField = 'start' | 'finish';

const noteChange = {
  start: MspTaskPercentRule.onStartDateChanged,
  finish: MspTaskPercentRule.onEndDateChanged,
};

async function pickDate(id: string, field: DateField): Promise<void> {
  const given = MspTasksCollection.getItemById(id)?.[field] ?? '';
  const picker = PageInstanceStorage.requirePage('select-date');
  picker.preparePage(given, { showClear: false });
  const hasReturned = await new Promise((resolve) => PageCatcher.switchPageBack(picker.id, resolve));
  const picked = Number(picker.getDate());
  if (!hasReturned || !picked || TimeProcessor.compare(picked, given) || !canEditMspTask(id)) return;
  noteChange[field](id);
  MspTaskCommandSender.sendUpdateMspTask(id, { [field]: picked });
}

/** Returns true if the task may be edited now, and otherwise tells the user why not. */
export function canEditMspTask(id: string): boolean {
  const reason = findReadOnlyReason(MsProjectTaskHelper.getMspTaskProjectId(id));
  if (reason) notify('error', reason);
  return !reason;
}

/** Handles a tap on a part of a row, by its "data-action". */
export function actOnMspTask(id: string, action: string | undefined): void {
  if (action === 'comments') Navigation.switchPage('msp-task-comments', { 'msp-task-id': id });
  else if (action === 'tasks') Navigation.switchPage('msp-task-tasks', { 'msp-task-id': id });
  else if (action === 'percentComplete') canEditMspTask(id);
  else if ((action === 'start' || action === 'finish') && canEditMspTask(id)) void pickDate(id, action);
}
