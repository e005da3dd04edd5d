import type { ContextMode } from '~/vocabulary/ContextMode';
import type { EventWith, RaisableEvent } from '~/vocabulary/eventTable';
import type { EventType } from '~/vocabulary/EventType';
import type { IdMap } from '~/vocabulary/payloads';
import type { Fields } from './entity/fields';
import type { PlainItem } from './entity/PlainItem';

/** What the update event of any type may carry: the changes of one item, a map of ids, or nothing. */
export type ItemUpdate = PlainItem | { id?: unknown } | undefined;

export type UpdateEvent<Item = never> = RaisableEvent<[Item]> & EventWith<ItemUpdate>;
export type RemovalEvent = RaisableEvent<[IdMap]> & EventWith<Readonly<IdMap> | undefined>;

type EventOfKind<Kind extends EventType, Item> = Kind extends 'ARCHIVE' | 'DELETE'
  ? RemovalEvent
  : Kind extends 'BULK_UPDATE'
    ? RaisableEvent<[Item[]]>
    : UpdateEvent<Item>;

/** The bus event to raise for each kind of server event. Without `Item` it is the map of any type. */
export type EventMap<Item = never> = { readonly [Kind in EventType]?: EventOfKind<Kind, Item> };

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
