import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import type { HttpResult } from '~/server/older/HttpResult';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { CommandStorage } from './CommandStorage';
import type { StreamQueueItem } from './StreamQueueItem';
import type { StreamSubscription } from './StreamSubscription';
import { type StreamWorld, streamWorld } from './streamWorld';

/** Schedules a retry after this delay; false schedules none. */
export type Retry = (delayMs: number | false) => void;

export interface TransportOptions {
  url?: string;
  /** The transport that takes over the subscriptions if this one does not work. */
  fallbackTransport?: new (options: TransportOptions, world: StreamWorld) => TransportClass;
  onFallbackGet?: (transport: TransportClass) => void;
  onPublished?: (item: StreamQueueItem) => void;
  onPublishFail?: (result: HttpResult, retry: Retry) => void;
  onGetDone?: (subscriptionId: string, data: unknown, type: string) => void;
  onGetFail?: (result: HttpResult, retry: Retry) => void;
}

/** Asks for everything that followed the last command that has arrived. */
export interface ControlCommand {
  userId: string | null;
  type: string;
  data: { id: string; content: { id: string }; command: string; date: number };
}

const logger = makeLogger('base-transport');

/** The base of the transports: holds their subscriptions, and stops receiving while offline. */
export class TransportClass {
  static readonly KEY_GET_ALL = 'getAll';

  protected subscriptions: readonly StreamSubscription[] = [];
  protected current: StreamQueueItem | undefined;
  protected isBusy = false;
  private isConnected = true;
  private isStarted = false;
  private readonly onOnline = () => this.onStartWorking();
  private readonly onOffline = () => this.onStopWorking();

  constructor(
    protected options: TransportOptions,
    protected readonly world: StreamWorld = streamWorld,
  ) {
    world.bus.on(OnlineCheckEvents.online, this.onOnline).on(OnlineCheckEvents.offline, this.onOffline);
  }

  /** The address of the next connection. */
  setUrl(url: string): void {
    this.options = { ...this.options, url };
  }

  subscribe(id: string, type: string): StreamSubscription | undefined {
    if (AppConfig.dev?.emulateLoadProjects) return undefined;
    const present = this.getEntryByTypeId(id, type);
    if (present) return present;
    const subscription: StreamSubscription = { id, type, ready: false };
    this.subscriptions = [...this.subscriptions, subscription];
    logger.log(`stream started for: ${id} type: ${type}`);
    return subscription;
  }

  unsubscribe(id: string, type: string): StreamSubscription | undefined {
    const removed = this.getEntryByTypeId(id, type);
    this.subscriptions = this.subscriptions.filter((subscription) => subscription !== removed);
    return removed;
  }

  unsubscribeAll(): void {
    this.subscriptions = [];
  }

  getEntriesGets(): readonly StreamSubscription[] {
    return this.subscriptions;
  }

  getEntryByTypeId(id: string, type: string): StreamSubscription | undefined {
    return this.subscriptions.find((subscription) => subscription.id === id && subscription.type === type);
  }

  currentCmd(): StreamQueueItem | undefined {
    return this.current;
  }

  isSending(): boolean {
    return this.isBusy;
  }

  /** Receiving begins when the first load of the data is done. */
  startReceive(): void {
    this.isStarted = true;
    if (this.canReceiveData()) this.onStartWorking();
  }

  canReceiveData(): boolean {
    return this.isConnected && this.isStarted;
  }

  onStartWorking(): void {
    this.isConnected = true;
  }

  onStopWorking(): void {
    this.isConnected = false;
  }

  cmdGetLastCommands({ id, type }: StreamSubscription): ControlCommand | undefined {
    if (!this.world.user.isLoggedIn()) return undefined;
    const content = { id: CommandStorage.getLastCmdId(id) ?? 'all' };
    const data = { id, content, command: TransportClass.KEY_GET_ALL, date: Date.now() };
    return { userId: this.world.user.getUserId(), type, data };
  }

  /** Hands the subscriptions to the other kind of transport and ends. */
  runFallbackGet(): void {
    const { fallbackTransport: Fallback, onGetDone, onGetFail, onFallbackGet } = this.options;
    if (!Fallback) return logger.error('no fallback transport');
    const next = new Fallback({ onGetDone, onGetFail }, this.world);
    for (const { id, type, transport } of this.subscriptions) {
      transport?.destroy();
      next.subscribe(id, type);
    }
    logger.log('fallback processed');
    onFallbackGet?.(next);
    this.destroy();
  }

  closeAllTransports(): void {
    for (const { transport } of this.subscriptions) transport?.close();
    this.unsubscribeAll();
  }

  destroy(): void {
    this.isConnected = this.isStarted = false;
    this.current = undefined;
    this.subscriptions = [];
    this.options = {};
    this.world.bus.off(OnlineCheckEvents.online, this.onOnline).off(OnlineCheckEvents.offline, this.onOffline);
  }
}
