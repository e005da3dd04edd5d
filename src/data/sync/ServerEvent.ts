import type { EventType } from '~/vocabulary/EventType';

export interface FieldChange {
  field: string;
  /** JSON text, or a text as it is. */
  value: string;
}

/** What the servers send over their sockets after every write. */
export interface ServerEvent {
  id: string;
  eventType: EventType;
  objectType: string;
  objectId: string;
  createDate: number;
  /** The user. */
  initiator: string;
  ancestry?: string;
  changes?: readonly FieldChange[];
}
