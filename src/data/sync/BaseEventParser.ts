import type { Fields } from '~/data/core/entity/fields';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { EventType } from '~/vocabulary/EventType';
import type { ParsedEvent } from './ParsedEvent';
import type { ServerEvent } from './ServerEvent';

/** The fields of an entity type, when the app knows it. */
export type FieldsOf = (type: string) => Fields | undefined;

const { CREATE, MOVE, ARCHIVE, CLONE, CONVERSION_FINISH, RESTORE, DELETE } = EventType;
const WITH_ANCESTRY = new Set<EventType>([CREATE, MOVE, ARCHIVE, CLONE, CONVERSION_FINISH, RESTORE, DELETE]);

/** A regular expression is far cheaper than a failing `JSON.parse`, and most texts are sent unquoted. */
const MAY_BE_JSON = /^\s*(["[{\d-]|true|false|null)/;
/** In a text field, "1.10", "2024" and "true" stay texts. */
const MAY_BE_JSON_TEXT = /^\s*("|null\s*$)/;

function readValue(value: string, isText: boolean): unknown {
  if (!(isText ? MAY_BE_JSON_TEXT : MAY_BE_JSON).test(value)) return value;
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}

/** Turns the events of a server into what has changed of an entity. */
export class BaseEventParser {
  constructor(private readonly fieldsOf: FieldsOf) {}

  parseEvent(record: ServerEvent): ParsedEvent {
    const event = this.prepare(record);
    const { id, eventType, objectType } = event;
    return { id, eventType, context: objectType, data: this.getObjectChangesFromEvent(event) };
  }

  /** Subclasses add the changes that their type's events only imply. */
  protected prepare(record: ServerEvent): ServerEvent {
    return record;
  }

  private getObjectChangesFromEvent(event: ServerEvent): PlainItem {
    const { eventType, objectId, objectType, createDate, initiator, ancestry, changes } = event;
    const item: PlainItem = { id: objectId, type: objectType };
    if (eventType === CREATE) Object.assign(item, { createdDate: createDate, owner: initiator });
    if (eventType === RESTORE) item.restoredDate = createDate;
    if (ancestry && WITH_ANCESTRY.has(eventType)) item.ancestry = ancestry;
    const fields = this.fieldsOf(objectType);
    for (const { field, value } of changes ?? []) item[field] = readValue(value, fields?.[field]?.kind === 'text');
    return item;
  }
}
