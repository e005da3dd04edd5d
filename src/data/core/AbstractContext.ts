import type { ContextMode } from '~/vocabulary/ContextMode';
import type { EventType } from '~/vocabulary/EventType';
import type { Fields } from './fields';

/** The bus event to raise for each kind of server event. */
export type EventMap = Readonly<Partial<Record<EventType, string>>>;

/** One type of entity, as the registry and the sync see it. */
export interface AbstractContext<Controller = unknown, Query = unknown> {
  readonly name: string;
  /** The REST resource, which the download of a phone reads too. */
  readonly apiEndpoint: string;
  readonly mode: ContextMode;
  readonly fields: Fields;
  controller(): Controller;
  query(): Query;
  toOfflineMode(): void;
  toOnlineMode(): void;
  domainEventNames(): EventMap;
  /** For writes of this device while it is offline. */
  localEventNames(): EventMap | undefined;
  /** By bus event, its second argument: a text names a field of the parsed event, another value goes as it is. */
  additionalData(): Readonly<Record<string, unknown>> | undefined;
  /** Whether the phone keeps archived items. */
  isArchiveable(): boolean;
  /** Whether the phone keeps a copy. */
  withOffline(): boolean;
  /** A context without permission cannot be reached. */
  hasPermission(): boolean;
}
