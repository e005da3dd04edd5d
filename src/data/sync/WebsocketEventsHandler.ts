import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { BaseEventParser, type FieldsOf } from './BaseEventParser';
import type { ParsedEvent } from './ParsedEvent';
import { PermissionEventParser } from './PermissionEventParser';
import type { ServerEvent } from './ServerEvent';
import { TaskEventParser } from './TaskEventParser';

interface Callbacks {
  onMessage: (address: string, events: ParsedEvent[]) => void;
  onOpen: (address: string) => void;
}

const logger = makeLogger('websocket-events');

/** Reads what arrives on the event sockets of all servers. */
export class WebsocketEventsHandler {
  private readonly usualParser: BaseEventParser;
  private readonly parsers: ReadonlyMap<string, BaseEventParser>;

  constructor({ onMessage, onOpen }: Callbacks, fieldsOf: FieldsOf, bus: EventBus = Broadcast) {
    this.usualParser = new BaseEventParser(fieldsOf);
    this.parsers = new Map<string, BaseEventParser>([
      [ObjectType.TASK, new TaskEventParser(fieldsOf)],
      [ObjectType.PERMISSION, new PermissionEventParser(fieldsOf)],
    ]);
    bus.on(WebsocketEvents.onSocketOpen, ({ target }) => onOpen(target.url));
    bus.on(WebsocketEvents.onMessage, ({ data, target }) => {
      const events = this.parse(data);
      if (events.length) onMessage(target.url, events);
    });
  }

  getEventParser(objectType: string): BaseEventParser {
    return this.parsers.get(objectType) ?? this.usualParser;
  }

  private parse(message: string): ParsedEvent[] {
    try {
      const records: unknown = JSON.parse(message);
      return Array.isArray(records) ? records.flatMap((record: ServerEvent) => this.parseOne(record)) : [];
    } catch (error) {
      logger.error('a message of the server is not readable', error);
      return [];
    }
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
