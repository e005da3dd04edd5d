import { ActivityAction } from '~/entities/task/ActivityAction';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ActivityChange, HistoryField, HistoryType } from './fieldProcessors';
import { words } from './words';

/** What these events are about is the item as a whole, whatever fields they carry. */
const OF_WHOLE_ITEM = {
  [EventType.CLONE]: ActivityAction.CLONE,
  [EventType.CREATE]: ActivityAction.CREATE,
  [EventType.ARCHIVE]: ActivityAction.ARCHIVE,
  [EventType.RESTORE]: 'RESTORE',
  [EventType.MOVE]: ActivityAction.MOVE,
} as const;

const isOfWholeItem = (type: EventType): type is keyof typeof OF_WHOLE_ITEM => type in OF_WHOLE_ITEM;

export const ActivityTextUtils = {
  /** "Add file", "Update due date", "Cleared description", "Update several fields". */
  getActivityText(eventType: EventType, type: HistoryType, changes: readonly ActivityChange[]): string {
    if (isOfWholeItem(eventType)) {
      const isNewFile = eventType === EventType.CREATE && type === ObjectType.ATTACHMENT;
      const action = isNewFile ? ActivityAction.ADD : OF_WHOLE_ITEM[eventType];
      return `${words.text(`activity.action.${action}`)} ${words.text(`activity.type.${type}`)}`;
    }
    const action = changes.some(({ value }) => value) ? ActivityAction.UPDATE : ActivityAction.CLEAN;
    const field = changes.length > 1 ? 'plural' : (changes[0]?.field ?? type);
    return `${words.text(`activity.action.${action}`)} ${words.text(`activity.fieldInTitle.${field}`)}`;
  },

  translateFieldName: (field: HistoryField): string => words.text(`activity.field.${field}`),
};
