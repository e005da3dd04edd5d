import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { EventType } from '~/vocabulary/EventType';

export interface ParsedEvent {
  /** Missing when this device made the change while offline. */
  id?: string;
  eventType: EventType;
  /** The entity type. */
  context: string;
  /** The id and what has changed; the ids of a removal that was made here. */
  data: PlainItem | readonly string[];
}
