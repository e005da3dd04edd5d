import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { EventBus } from '~/kernel/base/EventBus';
import { latestOnly } from '~/kernel/values/latestOnly';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { AbstractContext } from '~/data/core/AbstractContext';
import type { ContextGround } from '~/data/core/StandardContext';
import { ContextMode } from '~/vocabulary/ContextMode';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { DictionaryEvents } from '~/vocabulary/events/entities/DictionaryEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { ApiReadDictionaryStrategy } from './ApiReadDictionaryStrategy';
import { Dictionary } from './Dictionary';
import { DictionaryApiService } from './DictionaryApiService';
import { DictionaryQuery } from './DictionaryQuery';
import { type CopyOutcome, DictionaryRepository } from './DictionaryRepository';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    dictionary: { controller: object; query: DictionaryQuery };
  }
}

const RELOAD_MS = 300_000;

/**
 * Dictionaries come from a content store that announces no changes. A browser asks it at every read; a phone copies all
 * of them after the login, and again every five minutes.
 */
export class DictionaryContextClass implements AbstractContext<object, DictionaryQuery> {
  readonly name = ObjectType.DICTIONARY;
  readonly apiEndpoint = '/references';
  readonly fields = Dictionary.fields;
  private readonly repository: DictionaryRepository;
  private readonly ownQuery: DictionaryQuery;
  private readonly hasDatabase: boolean;
  private readonly bus: EventBus;
  private readonly loads = latestOnly();
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor({ restService, database, bus = Broadcast }: Pick<ContextGround, 'restService' | 'database' | 'bus'>) {
    const online = new ApiReadDictionaryStrategy(new DictionaryApiService(restService, this.apiEndpoint));
    this.repository = new DictionaryRepository(online, database);
    this.ownQuery = new DictionaryQuery(this.repository);
    this.hasDatabase = Boolean(database);
    this.bus = bus;
    bus.on(CalverinEvents.onLogout, () => this.stop());
  }

  get mode(): ContextMode {
    return this.repository.mode;
  }

  controller = (): object => ({});
  query = (): DictionaryQuery => this.ownQuery;
  domainEventNames = () => ({});
  localEventNames = () => undefined;
  additionalData = () => undefined;
  isArchiveable = () => false;
  withOffline = () => true;
  hasPermission = hasPlatformServer;

  toOfflineMode(): void {
    if (this.hasDatabase) this.repository.mode = ContextMode.OFFLINE;
  }

  toOnlineMode(): void {
    this.repository.mode = ContextMode.ONLINE;
  }

  /** Called after each login on a phone. While the first copy is being made, screens read the server. */
  async writeData(): Promise<void> {
    this.stop();
    this.timer = setInterval(() => void this.reloadData(), RELOAD_MS);
    // Otherwise each read would wait for a request to fail.
    if (!OnlineCheck.isOnline()) this.toOfflineMode();
    if ((await this.loadData()) !== 'outdated') this.toOfflineMode();
  }

  async reloadData(): Promise<void> {
    if (OnlineCheck.isOnline() && (await this.loadData()) === 'changed')
      this.bus.trig(DictionaryEvents.onUpdated, null);
  }

  private async loadData(): Promise<CopyOutcome | 'failed'> {
    const isNewest = this.loads.next();
    try {
      return await this.repository.updateCopy(isNewest);
    } catch (failure) {
      CommonLogger.error('the dictionaries could not be copied', failure);
      return isNewest() ? 'failed' : 'outdated';
    }
  }

  private stop(): void {
    clearInterval(this.timer);
    this.loads.drop();
    this.toOnlineMode();
  }
}
