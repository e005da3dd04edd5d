import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { RestService } from '~/server/rest/RestService';
import type { AnyEvent } from '~/vocabulary/eventTable';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { AbstractApplicationService } from './AbstractApplicationService';
import type { EventMap, RemovalEvent } from './AbstractContext';
import type { CRUDRepository } from './CRUDRepository';
import type { EntityClass } from './entity/entityClass';
import type { PlainItem } from './entity/PlainItem';
import type { Query } from './specification/Query';
import type { ReadStrategy } from './ReadStrategy';
import type { CacheEvents } from './RepositoryCache';
import type { TypedIdentifiable } from './entity/TypedIdentifiable';

/** What a controller's constructor receives. */
export interface ContextParts<E extends TypedIdentifiable, Api, Q, Repository = CRUDRepository<E>> {
  service: AbstractApplicationService<E>;
  repository: Repository;
  query: Q;
  api: Api;
  restService: RestService;
}

/** Enough of an item to refuse the events of another type. */
type Identity<E extends TypedIdentifiable> = { id: string; type: E['type'] };

/** Describes one type of entity. Every optional member has a default that suits most types. */
export interface ContextDescription<
  E extends TypedIdentifiable = TypedIdentifiable,
  Api extends BaseApiService<PlainItem> = BaseApiService<PlainItem>,
  Q extends Query<E> = Query<E>,
  Controller = AbstractApplicationService<E>,
  Repository extends CRUDRepository<E> = CRUDRepository<E>,
> {
  name: ObjectType;
  entity: EntityClass<E>;
  events: EventMap<Identity<NoInfer<E>>>;
  localEvents?: EventMap<Identity<NoInfer<E>>>;
  /**
   * The second argument of an event, by its name: a member of the server's event, a function of that event, or a value.
   */
  additionalData?: Readonly<Record<string, unknown>>;
  /** Defaults to "/" followed by the name. */
  endpoint?: string;
  /** What a phone's download reads, when it is not the endpoint. */
  getDownloadEndpoint?: () => string;
  /**
   * "rest": to the server at once. "queue": on a phone into its database and the queue of commands. "always queue": in
   * a browser into the queue too.
   */
  writes?: 'rest' | 'queue' | 'always queue';
  /** Keeps what was read. It merges the update event and drops on the delete event, unless others are given. */
  cache?: true | 'with descendants' | CacheEvents;
  isArchiveable?: true;
  withOffline?: false;
  hasPermission?: () => boolean;
  /** Items of the phone's database that the user may not see are left out. */
  canReadItem?: (item: PlainItem) => boolean;
  /** On a phone, lists by conditions come from its database only when the server does not answer. */
  asksServerFirst?: true;
  /** Like `asksServerFirst`, for a search without a page: its answer must not lack what a colleague has just booked. */
  searchesServerFirst?: true;
  api?: new (restService: RestService, endpoint: string) => Api;
  reader?: new (api: Api) => ReadStrategy;
  repository?: new (...parts: ConstructorParameters<typeof CRUDRepository<E>>) => Repository;
  query?: new (repository: Repository, api: Api) => Q;
  service?: new (
    ...parts: ConstructorParameters<typeof AbstractApplicationService<E>>
  ) => AbstractApplicationService<E>;
  controller?: new (parts: ContextParts<E, Api, Q, Repository>) => Controller;
}

/** Checks a description and keeps its types. */
export const describeContext = <
  E extends TypedIdentifiable,
  Api extends BaseApiService<PlainItem> = BaseApiService<PlainItem>,
  Q extends Query<E> = Query<E>,
  Controller = AbstractApplicationService<E>,
  Repository extends CRUDRepository<E> = CRUDRepository<E>,
>(
  description: ContextDescription<E, Api, Q, Controller, Repository>,
) => description;

/** Most types know two events: one for whatever changes an item, one for its removal. */
export const usualEvents = <Updated extends AnyEvent>(updated: Updated, deleted: RemovalEvent) => ({
  CREATE: updated,
  UPDATE: updated,
  RESTORE: updated,
  ARCHIVE: deleted,
  DELETE: deleted,
});
