import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { BaseEventParser, type FieldsOf } from './BaseEventParser';
import { cutIntoSlices, type EventSlice } from './EventSlice';
import type { ParsedEvent } from './ParsedEvent';
import { PermissionEventParser } from './PermissionEventParser';
import type { ServerEvent } from './ServerEvent';
import { TaskEventParser } from './TaskEventParser';

interface Callbacks {
  /** Messages from other addresses are not read. */
  isFollowed?: (address: string) => boolean;
  onMessage: (slices: readonly EventSlice[]) => void;
  onOpen?: () => void;
}

const logger = makeLogger('websocket-events');

/** What the messages hold. Several handlers read each of them. */
const recordsOf = new WeakMap<object, readonly ServerEvent[]>();

function readRecords(message: { data: string }): readonly ServerEvent[] {
  let records = recordsOf.get(message);
  if (!records) {
    records = parseList(message.data);
    recordsOf.set(message, records);
  }
  return records;
}

function parseList(text: string): readonly ServerEvent[] {
  try {
    const records: unknown = JSON.parse(text);
    return Array.isArray(records) ? (records as ServerEvent[]) : [];
  } catch (error) {
    logger.error('a message of the server is not readable', error);
    return [];
  }
}

/** Reads what arrives on the event sockets of all servers. */
export class WebsocketEventsHandler {
  private readonly usualParser: BaseEventParser;
  private readonly parsers: ReadonlyMap<string, BaseEventParser>;

  constructor(
    { isFollowed = () => true, onMessage, onOpen }: Callbacks,
    fieldsOf: FieldsOf,
    bus: EventBus = Broadcast,
  ) {
    this.usualParser = new BaseEventParser(fieldsOf);
    this.parsers = new Map<string, BaseEventParser>([
      [ObjectType.TASK, new TaskEventParser(fieldsOf)],
      [ObjectType.PERMISSION, new PermissionEventParser(fieldsOf)],
    ]);
    bus.on(WebsocketEvents.onSocketOpen, ({ target }) => {
      if (isFollowed(target.url)) onOpen?.();
    });
    bus.on(WebsocketEvents.onMessage, (message) => {
      if (!isFollowed(message.target.url)) return;
      onMessage(cutIntoSlices(readRecords(message), (some) => some.flatMap((record) => this.parseOne(record))));
    });
  }

  getEventParser(objectType: string): BaseEventParser {
    return this.parsers.get(objectType) ?? this.usualParser;
  }

  /** An event that cannot be parsed is skipped; the others of its message are still handled. */
  private parseOne(record: ServerEvent): ParsedEvent[] {
    try {
      return [this.getEventParser(record.objectType).parseEvent(record)];
    } catch (error) {
      logger.error('an event of the server is not readable', error);
      return [];
    }
  }
}
