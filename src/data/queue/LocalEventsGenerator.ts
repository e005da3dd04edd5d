import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import type { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import type { PlainItem } from '../core/entity/PlainItem';

type ItemEvent = typeof DatabaseEvents.dbLocalCreated | typeof DatabaseEvents.dbLocalUpdated;

/**
 * Announces what the user has changed here. Screens don't wait for the event of the server: it comes only after the
 * change has been sent, which may take days.
 */
export class LocalEventsGenerator {
  constructor(
    private readonly context: string,
    private readonly bus: EventBus = Broadcast,
  ) {}

  generate(event: ItemEvent, data: PlainItem): void;
  generate(event: typeof DatabaseEvents.dbLocalDeleted, data: readonly string[]): void;
  generate(event: ItemEvent | typeof DatabaseEvents.dbLocalDeleted, data: PlainItem | readonly string[]): void {
    this.bus.trig(event as typeof DatabaseEvents.dbLocalCreated, { context: this.context, data: data as PlainItem });
  }
}
