import type { AbstractContext } from '~/data/core/AbstractContext';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { EventType } from '~/vocabulary/EventType';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import type { EventArgs, RaisableEvent } from '~/vocabulary/eventTable';
import type { IdMap } from '~/vocabulary/payloads';
import type { ParsedEvent } from './ParsedEvent';

export type EventSource = Pick<
  AbstractContext,
  'name' | 'fields' | 'domainEventNames' | 'localEventNames' | 'additionalData'
>;

/** The second event to raise when an entity's move or removal affects the types below it. */
const DESCENDANT_EVENTS: Partial<Record<EventType, RaisableEvent<[types: readonly string[]]>>> = {
  MOVE: SyncServiceEvents.parentWasMoved,
  // The cached descendants of a restored entity would keep their `archivedDate`. This event empties their caches.
  RESTORE: SyncServiceEvents.parentWasMoved,
  ARCHIVE: SyncServiceEvents.parentWasRemoved,
  DELETE: SyncServiceEvents.parentWasRemoved,
};

const LOCAL_EVENTS = [
  [DatabaseEvents.dbLocalCreated, EventType.CREATE],
  [DatabaseEvents.dbLocalUpdated, EventType.UPDATE],
  [DatabaseEvents.dbLocalDeleted, EventType.DELETE],
] as const;

const logger = makeLogger('events broker');

const isRemoval = ({ eventType }: ParsedEvent) => eventType === EventType.DELETE || eventType === EventType.ARCHIVE;

const keyOf = ({ context, data }: ParsedEvent) => `${context} ${(data as PlainItem).id}`;

/** Announces on the app's bus what has happened to entities, under the names that their contexts give. */
export class EventsBroker {
  private readonly contexts: ReadonlyMap<string, EventSource>;

  constructor(
    contexts: readonly EventSource[],
    private readonly bus: EventBus = Broadcast,
  ) {
    this.contexts = new Map(contexts.map((context) => [context.name, context]));
    for (const [name, eventType] of LOCAL_EVENTS) {
      bus.on(name, (event) => this.announce({ ...event, eventType }));
    }
  }

  announce(event: ParsedEvent): void {
    const { id, eventType, context: type, data } = event;
    const context = this.contexts.get(type);
    const name = (id ? context?.domainEventNames() : context?.localEventNames())?.[eventType];
    if (!context || !name) return logger.log(`domain event not exist for ${type}, event type: ${eventType}`);

    const extra = context.additionalData()?.[name];
    const added = typeof extra === 'string' ? event[extra as 'id'] : typeof extra === 'function' ? extra(event) : extra;
    const args = [isRemoval(event) ? asMap(data) : data, added];
    // Here the server's data gets its type: each context's description has paired these events with its entity.
    this.raise<[never]>(name, ...(args as [never]));

    const descendantEvent = DESCENDANT_EVENTS[eventType];
    const types = ParentRelations.getDescendantTypes(type);
    if (descendantEvent && types.length) this.raise(descendantEvent, types);
  }

  /** Catches errors, so that one failing listener does not stop the remaining events of a message. */
  private raise<Args extends EventArgs>(name: RaisableEvent<Args>, ...args: NoInfer<Args>): void {
    try {
      this.bus.trig<Args>(name, ...args);
    } catch (error) {
      logger.error(`a listener of ${name} has failed`, error);
    }
  }
}

/**
 * After a gap in the connection, a removal and its undoing come in one message. Listeners must not hear of the removal:
 * they would drop the unsent photos of a task that still exists.
 */
export function omitUndoneRemovals(message: readonly ParsedEvent[]): readonly ParsedEvent[] {
  const restorations = new Map<string, number>();
  message.forEach((event, at) => event.eventType === EventType.RESTORE && restorations.set(keyOf(event), at));
  return message.filter((event, at) => !isRemoval(event) || (restorations.get(keyOf(event)) ?? -1) < at);
}

function asMap(data: ParsedEvent['data']): IdMap {
  const ids = Array.isArray(data) ? (data as readonly string[]) : [(data as PlainItem).id];
  return Object.fromEntries(ids.map((id) => [id, true]));
}
