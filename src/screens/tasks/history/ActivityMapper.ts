import { DateUtils } from '~/kernel/dates/DateUtils';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { BaseEventParser } from '~/data/sync/BaseEventParser';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { Task } from '~/entities/task/Task';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { toOwner } from '../rows/owners';
import { ActivityTextUtils } from './ActivityTextUtils';
import type { ActivityView } from './ActivityView';
import {
  type ActivityChange,
  type CategoryNames,
  getChangesStructure,
  type HistoryField,
  type HistoryType,
  isHistoryType,
} from './fieldProcessors';
import { words } from './words';

const parser = new BaseEventParser((type) => (type === ObjectType.TASK ? Task.fields : undefined));

/** A template sets several fields at once. The first of these that has changed stands for all. */
const OF_TEMPLATE: readonly HistoryField[] = ['docNumber', 'docTitle', 'docDescription'];

function correctNormativeChanges(changes: readonly ActivityChange[]): ActivityChange[] {
  const shown = OF_TEMPLATE.find((name) => changes.some(({ field }) => field === name));
  return changes.filter(({ field }) => field === shown || !OF_TEMPLATE.includes(field));
}

function getChanges(event: ServerEvent, type: HistoryType, categories: CategoryNames): ActivityChange[] {
  const values = new Map<string, unknown>(Object.entries(parser.parseEvent(event).data));
  const changes = (event.changes ?? [])
    .map(({ field }) => getChangesStructure(type, field, values.get(field), categories))
    .filter((change) => change !== undefined);
  // A new item comes with all its fields, most of them empty.
  const isNew = event.eventType === EventType.CREATE;
  return correctNormativeChanges(isNew ? changes.filter(({ value }) => value) : changes);
}

/** Turns the events of the server into the entries of a history. */
export const ActivityMapper = {
  /** Returns nothing for an event that the history does not show. */
  parseEvent(event: ServerEvent, categories: CategoryNames = new Map()): ActivityView | undefined {
    const { id, objectId, objectType, eventType, createDate, initiator } = event;
    if (!isHistoryType(objectType)) return undefined;
    const changes = getChanges(event, objectType, categories);
    // Each write also changes fields that only the app needs.
    if (eventType === EventType.UPDATE && !changes.length) return undefined;
    const day = TimeProcessor.format(createDate, 'dd sm yyyy').toLowerCase();
    return {
      id,
      entityId: objectId,
      entityType: objectType,
      action: eventType,
      text: ActivityTextUtils.getActivityText(eventType, objectType, changes),
      createDate,
      date: day + words.text('issueDialog.tab.history.date.at') + DateUtils.getHoursAndMinutes(createDate),
      user: { id: initiator, name: toOwner(initiator).name },
      expandable: changes.length > 1 || changes.some(({ expandable }) => expandable),
      changes: changes.map(({ field, value }) => ({ field: ActivityTextUtils.translateFieldName(field), value })),
    };
  },
};
