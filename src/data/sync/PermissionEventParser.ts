import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { BaseEventParser } from './BaseEventParser';
import type { ServerEvent } from './ServerEvent';

/** The server reports changes of assignments as events of the permission type. */
export class PermissionEventParser extends BaseEventParser {
  protected override prepare(record: ServerEvent): ServerEvent {
    if (record.eventType !== EventType.ASSIGNMENT) return record;
    const changes = [...(record.changes ?? []), { field: 'path', value: record.ancestry ?? '' }];
    const roleId = changes.findLast(({ field }) => field === 'roleId')?.value ?? '';
    return {
      ...record,
      eventType: EventType.UPDATE,
      objectType: ObjectType.ASSIGNMENT,
      objectId: roleId + (record.ancestry ?? ''),
      changes,
    };
  }
}
