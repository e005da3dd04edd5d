import type { EventType } from '~/vocabulary/EventType';

/** One element of the JSON list that forms a websocket message. */
export interface ServerEvent {
  id: string;
  eventType: EventType;
  objectType: string;
  objectId: string;
  createDate: number;
  initiator: string;
  ancestry?: string;
  /** Texts stand as they are, everything else as JSON text. */
  changes: { field: string; value: string }[];
}
