import { makePauses } from '~/kernel/async/makePauses';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { awaitStoreUpdate } from '~/kernel/ports/awaitStoreUpdate';
import { notify } from '~/kernel/ports/notify';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { AppInstanceId } from '~/server/rest/AppInstanceId';
import { isFromProxy } from '~/server/rest/failures/isFromProxy';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import type { RestService } from '~/server/rest/RestService';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SyncServiceName } from '~/vocabulary/SyncServiceName';
import { keepUnsent } from '../queue/keepUnsent';
import { EventsBroker, type EventSource, omitUndoneRemovals } from './EventsBroker';
import { cutIntoSlices, type EventSlice } from './EventSlice';
import { MissedEvents } from './MissedEvents';
import type { LocalCopy } from './LocalCopy';
import type { ParsedEvent } from './ParsedEvent';
import { WebsocketEventsHandler } from './WebsocketEventsHandler';

interface LastEvent {
  id: string;
  timestamp: number;
}

type LastEventStore = Pick<LsStorage<LastEvent>, 'read' | 'save' | 'clear'>;

export interface SyncOptions {
  /** Missing in a browser. */
  localCopy?: LocalCopy;
  /** Names the address of the server's socket in the configuration. */
  socketKey?: 'wsStream' | 'additionalWsStream';
  name?: SyncServiceName;
  bus?: EventBus;
  lastEvent?: LastEventStore;
}

const REPLAY_RETRY_MS = 5000;
/** What a new right opens is asked for a moment after the right was announced. */
const RIGHTS_MS = 300;
/** The pause after a failure that may last, such as a full disk, on which the copy could not take the events. */
const LONG_RETRY_MS = 60_000;
/** How often a proxy may refuse the replay. That takes longer than the replacement of the server behind it. */
const PROXY_REFUSALS = 15;

const logger = makeLogger('sync service');

const isTemporary = (failure: unknown) =>
  isRequestFailure(failure) &&
  (RequestUtils.isLostConnectionError(failure) ||
    RequestUtils.isUnauthorizedStatus(failure.status) ||
    RequestUtils.isBusyStatus(failure.status) ||
    RequestUtils.isServerErrorStatus(failure.status));

/**
 * A browser keeps the last event id in memory: each page load reads everything anew, and tabs must not share the id. So
 * does a phone that has no room to store it. Otherwise the id would be unknown at each event, and everything would be
 * read anew each time.
 */
function keepInMemory(stored?: LastEventStore) {
  let unstored: LastEvent | null = null;
  return {
    read: () => unstored ?? stored?.read() ?? null,
    save: (next: LastEvent) => void (unstored = next),
    store() {
      if (unstored) stored?.save(unstored);
      if (stored?.read()) unstored = null;
    },
    /** Goes back to the stored id, if there is one. */
    forgetUnstored() {
      if (stored?.read()) unstored = null;
    },
    clear() {
      stored?.clear();
      unstored = null;
    },
  };
}

/**
 * Follows what others change on a server: hands each event to the phone's copy and then to the screens, and asks for
 * those that were missed while there was no connection.
 */
export class SyncService {
  protected readonly localCopy: LocalCopy | undefined;
  private readonly socketKey: 'wsStream' | 'additionalWsStream';
  private readonly name: SyncServiceName;
  private readonly bus: EventBus;
  private readonly lastEvent: ReturnType<typeof keepInMemory>;
  private readonly broker: EventsBroker;
  /** Messages are handled in their order, or an older value could land on a newer one. */
  private work: Promise<void> = Promise.resolve();
  /**
   * Messages that have come while the copy was busy. It takes them together, since an event may have it ask the server
   * for more.
   */
  private waiting: (readonly EventSlice[])[] = [];
  /**
   * The last event is stored when all have been announced: some make a phone download more, such as what the user may
   * read from now on. A phone that is killed before asks for them again.
   */
  private isAnnouncing = false;
  /**
   * How often the copy is just noting that it is outdated. A phone that is killed before must not know the last event.
   */
  private renewals = 0;
  /**
   * Present while events after `lastEvent` are missing. Newer events must not advance `lastEvent` then, or the replay
   * would skip the missing ones.
   */
  private missed: MissedEvents | undefined;
  private replayTimer: ReturnType<typeof setTimeout> | undefined;
  private isClosed = false;
  /** How often a proxy has refused the replay since the last one was promised. */
  private proxyRefusals = 0;
  /** The server had no event yet when it was last asked, so none can have been missed. */
  private isFirstAwaited = false;
  /** Counts the resets, so that work started before one is dropped: it may belong to another user. */
  private resets = 0;

  constructor(
    contexts: readonly EventSource[],
    protected readonly restService: Pick<RestService, 'get' | 'post'>,
    options: SyncOptions = {},
  ) {
    this.localCopy = options.localCopy;
    this.socketKey = options.socketKey ?? 'wsStream';
    this.name = options.name ?? SyncServiceName.DEFAULT;
    this.bus = options.bus ?? Broadcast;
    this.lastEvent = keepInMemory(options.lastEvent ?? (platform.isNative ? new LsStorage('last-event') : undefined));
    this.broker = new EventsBroker(contexts, this.bus);
    const fields = new Map(contexts.map((context) => [context.name, context.fields]));
    new WebsocketEventsHandler(
      {
        isFollowed: (address) => this.isOwn(address),
        onMessage: (slices) => this.onMessage(slices),
        onOpen: () => {
          this.isClosed = false;
          // A replay that was on its way has gone with the former socket.
          if (this.missed) this.missed.answers = 0;
          void this.getLastEvents();
        },
      },
      (type) => fields.get(type),
      this.bus,
    );
    this.bus.on(WebsocketEvents.onSocketClose, ({ target }) => void (this.isClosed ||= this.isOwn(target.url)));
    // The app closes its sockets itself then, and no `onSocketClose` follows.
    this.bus.on(OnlineCheckEvents.offline, () => void (this.isClosed = true));
    this.bus.on([PurgeCacheEvents.onBeforePurge, PurgeCacheEvents.pleaseDropCollection], () => void this.reset());
    this.bus.on(CalverinEvents.onLogout, () => {
      this.dropMessages();
      this.lastEvent.forgetUnstored();
    });
    this.bus.on(SyncServiceEvents.sendCommands, () => void this.sendCommands());
  }

  /** Records the server's newest event, so that events raised before the socket opens are replayed. */
  start(): void {
    const begin = async () => {
      if (!this.lastEvent.read()) await this.updateLastEventId();
    };
    // A phone asks before it downloads anything: what happens from then on is replayed.
    if (this.localCopy) return this.localCopy.start(begin);
    this.bus.on(CalverinEvents.onLogin, () => void begin());
    void begin();
  }

  onMessage(slices: readonly EventSlice[]): void {
    const { resets } = this;
    this.waiting.push(slices);
    this.work = this.work
      .then(() => this.process(() => resets === this.resets))
      .catch((error: unknown) => {
        if (resets === this.resets) this.noteGap();
        logger.error('a message of the server was not taken over', error);
      });
  }

  /** Resolves when the messages that have come so far are written and announced. */
  async awaitUpdate(): Promise<void> {
    await this.work;
  }

  /** Asks the server for what followed the last event that has arrived here. */
  async getLastEvents(): Promise<void> {
    const id = this.lastEvent.read()?.id ?? (await this.updateLastEventId());
    if (id) await this.sendGetLastEventsRequest(id);
  }

  /** Sets `lastEvent` to the server's newest event, unless one is recorded already. */
  async updateLastEventId(): Promise<string | undefined> {
    if (!CurrentUser.getUserId()) return undefined;
    const { resets } = this;
    this.isFirstAwaited = false;
    try {
      const newest = await this.askForNewest();
      if (resets !== this.resets) return undefined;
      this.isFirstAwaited = !newest;
      // An event may have arrived on the socket during the request.
      if (newest && !this.lastEvent.read()) this.note(newest.id);
      return newest?.id;
    } catch (failure) {
      logger.warn('the newest event is not known', failure);
      return undefined;
    }
  }

  protected async askForNewest(): Promise<{ id: string } | undefined> {
    const queryParams = { sort: 'createDate:cba', limit: 1 };
    return (await this.restService.get<{ id: string }[]>('/event', { queryParams }))[0];
  }

  /** The newest event of all users. `askForNewest` may prefer the user's own events. */
  protected askForNewestOfAll(): Promise<{ id: string } | undefined> {
    return this.askForNewest();
  }

  /** The events come over the socket, as one message. */
  protected askForReplay(lastId: string): PromiseLike<unknown> {
    const queryParams = { lastId, appInstanceId: AppInstanceId };
    return this.restService.get('/event/synchronization', { queryParams });
  }

  private async sendGetLastEventsRequest(id: string): Promise<void> {
    const { resets } = this;
    clearTimeout(this.replayTimer);
    this.replayTimer = undefined;
    this.missed ??= new MissedEvents();
    this.missed.ask();
    try {
      await this.askForReplay(id);
      this.proxyRefusals = 0;
      this.expectReplay();
    } catch (failure) {
      logger.warn('missed events could not be asked for', failure);
      if (resets !== this.resets) return;
      if (isTemporary(failure)) this.replayLater(id);
      else if (isFromProxy(failure) && this.proxyRefusals++ < PROXY_REFUSALS) this.replayLater(id, LONG_RETRY_MS);
      else if (this.localCopy) await this.skipMissed(id);
      else this.missed = undefined;
    }
  }

  /** After weeks, the server may not know the event any more. What has changed since then can only be read anew. */
  private async skipMissed(unknownId: string): Promise<void> {
    const { resets } = this;
    try {
      const newest = await this.askForNewestOfAll();
      if (!newest || newest.id === unknownId) return;
      // Rejects as well if the server replays nothing at all. Everything would then be read anew after each gap.
      await this.askForReplay(newest.id);
      if (resets !== this.resets) return;
      this.missed = undefined;
      void this.renewCopy();
      this.note(newest.id);
      if (this.name === SyncServiceName.DEFAULT) this.bus.trig(SyncServiceEvents.historyLost);
    } catch (failure) {
      logger.warn('what was missed is not known', failure);
      if (resets === this.resets && isTemporary(failure)) this.replayLater(unknownId);
    }
  }

  /** Waits `REPLAY_RETRY_MS` for the replay. If it has not come by then, nothing was missed. */
  private expectReplay(): void {
    if (!this.missed) return;
    this.missed.answers++;
    clearTimeout(this.replayTimer);
    const timer = setTimeout(async () => {
      // The replay may still be among the messages that wait.
      await this.work;
      // Nothing comes on a closed socket, and the next one asks again.
      if (timer !== this.replayTimer || this.isClosed) return;
      const { missed } = this;
      // A browser's older lists take whatever is replayed, and close their open menus. They must not do so without
      // need.
      if (this.localCopy && missed?.mustAskAgain()) return void this.getLastEvents();
      if (missed?.lastId) this.note(missed.lastId);
      this.missed = undefined;
    }, REPLAY_RETRY_MS);
    this.replayTimer = timer;
  }

  /** Asks for the replay again after a delay. Not while offline: the socket asks when it reconnects. */
  private replayLater(id: string | undefined, delayMs = REPLAY_RETRY_MS): void {
    if (id && (!this.missed || this.missed.isAsked)) this.note(id);
    this.noteGap();
    clearTimeout(this.replayTimer);
    this.replayTimer = setTimeout(() => {
      if (OnlineCheck.isOnline()) void this.getLastEvents();
    }, delayMs);
  }

  private noteGap(): MissedEvents {
    this.missed ??= new MissedEvents();
    this.missed.isAsked = false;
    return this.missed;
  }

  private async process(isCurrent: () => boolean): Promise<void> {
    if (!isCurrent()) return;
    const messages = (await this.parse(this.waiting.splice(0))).filter(({ length }) => length);
    if (!messages.length || !isCurrent()) return;
    const isWritten = await this.writeCopy(messages);
    await awaitStoreUpdate();
    if (!isCurrent()) return;
    this.isAnnouncing = true;
    try {
      const unheard = messages.map((events) => this.takeOver(events, isWritten));
      for (const events of unheard) await this.announce(events, isCurrent);
      const hasRights = unheard.some((events) => events.some(({ context }) => context === ObjectType.PERMISSION));
      if (hasRights && this.localCopy) await new Promise((resolve) => setTimeout(resolve, RIGHTS_MS));
    } finally {
      this.isAnnouncing = false;
    }
    if (isCurrent()) this.storeLastEvent();
  }

  private async parse(messages: readonly (readonly EventSlice[])[]): Promise<(readonly ParsedEvent[])[]> {
    const pause = makePauses();
    const parsed: (readonly ParsedEvent[])[] = [];
    for (const slices of messages) {
      const events: (readonly ParsedEvent[])[] = [];
      for (const slice of slices) {
        events.push(slice());
        await pause();
      }
      parsed.push(events.flat());
    }
    return parsed;
  }

  /** After hours offline this takes seconds, in which the user goes on working. */
  private async announce(message: readonly ParsedEvent[], isCurrent: () => boolean): Promise<void> {
    const pause = makePauses();
    for (const slice of cutIntoSlices(omitUndoneRemovals(message), (some) => some)) {
      for (const event of await this.withUnsent(slice())) {
        if (!isCurrent()) return;
        this.broker.announce(event);
        const paused = pause();
        if (paused) await paused;
      }
    }
  }

  /** Returns what the screens have not heard yet. */
  private takeOver(events: readonly ParsedEvent[], isWritten: boolean): readonly ParsedEvent[] {
    const { missed } = this;
    const unheard = missed?.withoutHeard(events, isWritten) ?? events;
    const isReplay = missed?.take(events) ?? true;
    const id = events.at(-1)?.id;
    if (!isWritten) this.askAgainFor(events);
    else if (isReplay && id && missed?.isAsked !== false) {
      this.missed = undefined;
      this.note(id);
    }
    return unheard;
  }

  /** What the copy lacks has to come again. */
  private askAgainFor(events: readonly ParsedEvent[]): void {
    this.noteGap().addUnstored(events);
    this.replayLater(this.lastEvent.read()?.id, LONG_RETRY_MS);
  }

  /** Returns false if the copy lacks the events. The screens show them all the same. */
  private async writeCopy(messages: readonly (readonly ParsedEvent[])[]): Promise<boolean> {
    try {
      const isReplay = messages.some(({ length }) => length > 1);
      await this.localCopy?.write(messages.flat(), isReplay);
      return true;
    } catch (error) {
      logger.error('events could not be stored', error);
      return false;
    }
  }

  /** The screens must not show an older value in place of one that the user has entered since. */
  private async withUnsent(events: readonly ParsedEvent[]): Promise<readonly ParsedEvent[]> {
    try {
      const unsent = await this.localCopy?.getUnsentUpdates();
      if (!unsent?.size) return events;
      const keep = (data: ParsedEvent['data']) => ('id' in data ? keepUnsent(data, unsent.get(data.id)) : data);
      return events.map((event) => ({ ...event, data: keep(event.data) }));
    } catch (error) {
      logger.error('the unsent changes could not be read', error);
      return events;
    }
  }

  private note(id: string): void {
    // The copy may be older than the first event that is known here.
    if (!this.isFirstAwaited && !this.lastEvent.read()) void this.renewCopy();
    this.lastEvent.save({ id, timestamp: Date.now() });
    this.storeLastEvent();
  }

  private storeLastEvent(): void {
    if (!this.isAnnouncing && !this.renewals) this.lastEvent.store();
  }

  private async renewCopy(): Promise<void> {
    if (!this.localCopy) return;
    this.renewals++;
    await this.localCopy.renew();
    this.renewals--;
    this.storeLastEvent();
  }

  private isOwn(address: string): boolean {
    const own = AppConfig.server[this.socketKey];
    return Boolean(own && address.includes(own));
  }

  /** The next socket asks for what has not been announced. */
  private dropMessages(): void {
    this.resets++;
    this.waiting = [];
    this.isAnnouncing = false;
    clearTimeout(this.replayTimer);
    this.replayTimer = undefined;
    this.missed = undefined;
  }

  private async reset(): Promise<void> {
    logger.info('reset sync state');
    this.dropMessages();
    this.lastEvent.clear();
    try {
      await this.localCopy?.reset();
    } catch (error) {
      logger.error('the local copy could not be reset', error);
    }
    await this.updateLastEventId();
  }

  private async sendCommands(): Promise<void> {
    if (this.name !== SyncServiceName.DEFAULT) return;
    try {
      const commands = (await this.localCopy?.getAllCommands()) ?? [];
      if (!commands.length) return notify('info', 'app-settings.noDataToSend');
      await this.restService.post('/event/broken', { data: commands });
      notify('success', 'app-settings.successSendData');
    } catch (failure) {
      logger.error('error on send commands', failure);
    }
  }
}
