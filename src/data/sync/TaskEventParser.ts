import { EventType } from '~/vocabulary/EventType';
import { TaskState } from '~/vocabulary/TaskState';
import { BaseEventParser } from './BaseEventParser';
import type { FieldChange, ServerEvent } from './ServerEvent';

/** Adds `isReopened` to the event of a reopened task, and `ancestry` to that of a task that was pinned or unpinned. */
export class TaskEventParser extends BaseEventParser {
  protected override prepare(record: ServerEvent): ServerEvent {
    const { eventType, ancestry, changes } = record;
    if (eventType !== EventType.UPDATE || !changes) return record;
    const added: FieldChange[] = [];
    if (changes.some(({ field, value }) => field === 'state' && value === TaskState.OPENED)) {
      added.push({ field: 'isReopened', value: 'true' });
    }
    if (ancestry && changes.some(({ field }) => field === 'points')) added.push({ field: 'ancestry', value: ancestry });
    return { ...record, changes: [...changes, ...added] };
  }
}
