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
  /** The values are encoded by `eventValue`. */
  changes: { field: string; value: string }[];
}
