import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { EventBus } from '~/kernel/base/EventBus';
import { BaseApiService } from '~/server/rest/BaseApiService';
import type { RestService } from '~/server/rest/RestService';
import { ContextMode } from '~/vocabulary/ContextMode';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ApiReadStrategy } from '../rest/ApiReadStrategy';
import { ApiWriteStrategy } from '../rest/ApiWriteStrategy';
import type { RealmDatabaseWrapper } from '../local-db/RealmDatabaseWrapper';
import type { ArchiveServiceClass } from '../rest/ArchiveServiceClass';
import { afterGaps } from '../sync/afterGaps';
import { AbstractApplicationService } from './AbstractApplicationService';
import type { AbstractContext, EventMap } from './AbstractContext';
import { AncestralRepositoryCache } from './AncestralRepositoryCache';
import type { ContextDescription } from './ContextDescription';
import { CRUDRepository } from './CRUDRepository';
import type { Fields } from './entity/fields';
import type { PlainItem } from './entity/PlainItem';
import { Query } from './specification/Query';
import type { ReadStrategy } from './ReadStrategy';
import { type CacheEvents, RepositoryCache } from './RepositoryCache';
import type { TypedIdentifiable } from './entity/TypedIdentifiable';
import type { WriteStrategy } from './WriteStrategy';

/** What the choice of a type's reader and writer depends on. */
export type Description = Pick<
  ContextDescription,
  'name' | 'entity' | 'writes' | 'canReadItem' | 'asksServerFirst' | 'searchesServerFirst' | 'withOffline'
>;

/** The dependencies of a context. `boot/` chooses them by platform and server. */
export interface ContextGround {
  restService: RestService;
  archive: ArchiveServiceClass;
  bus?: EventBus;
  /** The server does not repeat the events of a lost connection, so what was read before it may be outdated. */
  missesEvents?: boolean;
  /** The phone's, for a type that keeps its table itself. */
  database?: RealmDatabaseWrapper;
  /** Writes that wait in the queue; nothing where the type writes to the server at once. */
  makeWriter?(description: Description, api: BaseApiService<PlainItem>): WriteStrategy | undefined;
  /** Reads of the phone's database; nothing in a browser. */
  makeOfflineReader?(description: Description, online: ReadStrategy): ReadStrategy | undefined;
}

function makeCache(
  { name, cache, events }: Pick<ContextDescription, 'name' | 'cache'> & { events: EventMap },
  bus?: EventBus,
) {
  if (!cache) return undefined;
  const { UPDATE, DELETE } = events;
  const usual: CacheEvents = { update: UPDATE ? [UPDATE] : [], remove: DELETE ? [DELETE] : [] };
  const Cache = cache === 'with descendants' ? AncestralRepositoryCache : RepositoryCache;
  return new Cache(typeof cache === 'object' ? cache : usual, name, bus);
}

function followWrites(
  repository: Pick<CRUDRepository, 'confirmWrites' | 'forgetWrites'>,
  { events, localEvents }: { events: EventMap; localEvents?: EventMap },
  bus: EventBus = Broadcast,
): void {
  const updateEvents = [...new Set([events.UPDATE, events.MOVE, localEvents?.UPDATE])].filter(
    (name) => name !== undefined,
  );
  bus.on(updateEvents, (changes) => repository.confirmWrites(changes));
  bus.on(CalverinEvents.onLogout, () => repository.forgetWrites());
}

/** Builds the repository, the query and the controller of one type of entity from its description. */
export class StandardContext<
  E extends TypedIdentifiable,
  Api extends BaseApiService<PlainItem>,
  Q extends Query<E>,
  Controller,
  Repository extends CRUDRepository<E> = CRUDRepository<E>,
> implements AbstractContext<Controller, Q> {
  readonly name: string;
  readonly fields: Fields;
  mode: ContextMode = ContextMode.ONLINE;
  private readonly onlineReader: ReadStrategy;
  private readonly offlineReader: ReadStrategy | undefined;
  private readonly repository: Repository;
  private readonly ownQuery: Q;
  private readonly ownController: Controller;

  constructor(
    private readonly description: ContextDescription<E, Api, Q, Controller, Repository>,
    ground: ContextGround,
  ) {
    const { name, entity } = description;
    this.name = name;
    this.fields = entity.fields;
    // The casts are safe: a description that names no class has the default class as its type parameter.
    const Api = description.api ?? (BaseApiService as unknown as NonNullable<typeof description.api>);
    const OwnQuery = description.query ?? (Query as unknown as NonNullable<typeof description.query>);
    const OwnRepository =
      description.repository ?? (CRUDRepository as unknown as NonNullable<typeof description.repository>);
    const api = new Api(ground.restService, description.endpoint ?? `/${name}`);
    this.onlineReader = new (description.reader ?? ApiReadStrategy)(api);
    this.offlineReader = ground.makeOfflineReader?.(description, this.onlineReader);
    const writer = ground.makeWriter?.(description, api) ?? new ApiWriteStrategy(api);
    const cache = makeCache(description, ground.bus);
    this.repository = new OwnRepository(entity, this.onlineReader, writer, cache);
    if (ground.missesEvents) afterGaps(() => this.repository.expire(), ground.bus);
    followWrites(this.repository, description, ground.bus);
    this.ownQuery = new OwnQuery(this.repository, api);
    const Service = description.service ?? AbstractApplicationService<E>;
    const service = new Service(this.repository, ground.archive, name);
    const parts = { service, repository: this.repository, query: this.ownQuery, api, restService: ground.restService };
    this.ownController = description.controller ? new description.controller(parts) : (service as Controller);
  }

  get apiEndpoint(): string {
    const { getDownloadEndpoint, endpoint } = this.description;
    return getDownloadEndpoint?.() ?? endpoint ?? `/${this.name}`;
  }

  controller(): Controller {
    return this.ownController;
  }

  query(): Q {
    return this.ownQuery;
  }

  /** Reads the phone's copy from now on, when there is one. */
  toOfflineMode(): void {
    if (!this.offlineReader || this.mode === ContextMode.OFFLINE) return;
    this.switchTo(ContextMode.OFFLINE, this.offlineReader);
  }

  toOnlineMode(): void {
    this.switchTo(ContextMode.ONLINE, this.onlineReader);
  }

  domainEventNames(): EventMap {
    return this.description.events;
  }

  localEventNames(): EventMap | undefined {
    return this.description.localEvents;
  }

  additionalData(): Readonly<Record<string, unknown>> | undefined {
    return this.description.additionalData;
  }

  isArchiveable(): boolean {
    return this.description.isArchiveable ?? false;
  }

  withOffline(): boolean {
    return this.description.withOffline ?? true;
  }

  hasPermission(): boolean {
    return this.description.hasPermission?.() ?? true;
  }

  private switchTo(mode: ContextMode, reader: ReadStrategy): void {
    this.repository.setReadStrategy(reader);
    this.mode = mode;
    CommonLogger.log('context ', this.name, ' switch to mode ', mode);
  }
}
