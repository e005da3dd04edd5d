import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { onReadyToSend } from '~/kernel/ports/onReadyToSend';
import { translateText } from '~/kernel/ports/translateText';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { isFromProxy } from '~/server/rest/failures/isFromProxy';
import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import type { PatchOperation } from '~/server/rest/createPatch';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OpenSession } from '~/server/session/OpenSession';
import { CommandType } from '~/vocabulary/CommandType';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import type { PlainItem } from '../core/entity/PlainItem';
import { applyPatch } from './applyPatch';
import type { CommandDto, PatchData } from './CommandDto';
import type { CommandStore } from './CommandStore';
import { findSendable } from './findSendable';
import { idsOf } from './idsOf';
import { shows } from './keepUnsent';
import { labelOf } from './labelOf';
import { dependsOn } from './mustFollow';
import type { OtherTabs } from './OtherTabs';
import type { QueueEntry } from './QueueEntry';
import { StoredCommands } from './StoredCommands';
import { withTexts } from './withTexts';

/** A request under way: an `HttpRequest`. */
export interface SentCommand {
  then(onDone: () => void, onFail: (failure?: RequestFailure) => void): unknown;
  cancel(): void;
}

/**
 * `updates` are all stored updates of the same item up to this one, oldest first, including those that the server has
 * refused. `onSend` is called when an update leaves, with what the server gets; a call without it takes that back,
 * since the server has not accepted it. The context that registers a handler knows the type of its data.
 */
export type CommandHandler = (
  data: never,
  updates: readonly PatchData[],
  onSend: (patch?: readonly PatchOperation[]) => void,
) => SentCommand;

interface SentUpdate {
  command: CommandDto;
  patch: readonly PatchOperation[];
  /** Its event has come. */
  isShown?: boolean;
  /** It was laid over an event. */
  hidesNews?: boolean;
}

interface Run {
  /** The store has been read, and no update is being merged any more. */
  isReady: boolean;
  request?: SentCommand;
  /** The update under way, as soon as the server may have it. */
  sent?: SentUpdate;
}

const DELAYS = {
  /** Lets the older stream go first. */
  start: 10_000,
  /** A short gap in the connection stops nothing. */
  stop: 10_000,
  reconnect: 10_000,
  /** Long enough for the token to be renewed. */
  unauthorized: 10_000,
  serverError: 60_000,
};
/** An event may be slower than the answer. There is none for an update that has changed nothing. */
const EVENT_MS = 5000;

const logger = makeLogger('command-queue');

/**
 * Sends the user's changes, one at a time and in their order, and keeps each until the server has it.
 *
 * A change that fails for a while is tried again later. It holds back only what builds on it; everything else goes on.
 */
export class CommandQueue {
  private readonly handlers = new Map<string, CommandHandler>();
  private readonly stored: StoredCommands;
  /** Present while the queue is sending. */
  private run: Run | undefined;
  private isEndAwaited = false;
  private stopTimer: ReturnType<typeof setTimeout> | undefined;
  private proxyTimer: ReturnType<typeof setTimeout> | undefined;
  /** The older stream has had its time to send, so this queue may start. */
  private isTurn = false;
  /** Accepted updates whose events have not come yet, oldest first. */
  private late: readonly SentUpdate[] = [];
  private otherTabs: Pick<OtherTabs, 'take' | 'pass'> | undefined;
  /** What the server has refused for good since the app has started. */
  private dropped: readonly CommandDto[] = [];

  constructor(
    store: CommandStore,
    private readonly bus: EventBus = Broadcast,
    private readonly isOnline: () => boolean = OnlineCheck.isOnline,
    private readonly isSessionOpen: () => boolean = OpenSession.isOpen,
    private readonly delays: Readonly<typeof DELAYS> = DELAYS,
  ) {
    this.stored = new StoredCommands(store);
  }

  /** A browser passes `otherTabs`. */
  install(otherTabs?: Pick<OtherTabs, 'onChange' | 'take' | 'pass'>): void {
    this.otherTabs = otherTabs;
    onReadyToSend(() => {
      setTimeout(() => {
        this.isTurn = this.isEndAwaited = true;
        this.startSafely();
      }, this.delays.start);
    });
    this.bus.on(CalverinEvents.onLogin, () => {
      this.read();
      if (this.isTurn) this.startSafely();
    });
    this.bus.on(CalverinEvents.onLogout, () => this.stop());
    this.read();
    otherTabs?.onChange(() => {
      if (this.run) this.startSafely();
      else this.read();
    });
    this.bus.on(OnlineCheckEvents.offline, () => {
      clearTimeout(this.stopTimer);
      this.stopTimer = setTimeout(() => this.stop(), this.delays.stop);
    });
    // Subscribed first, so that no command of this user is sent with the token of the next.
    this.bus.on(PurgeCacheEvents.onBeforePurge, undefined, () => this.purge(), undefined, true);
  }

  get isWorking(): boolean {
    return Boolean(this.run);
  }

  /** Whether the server lacks a change of the user, as far as is known yet. */
  hasUnsent(): boolean {
    return !this.stored.isEmpty;
  }

  /**
   * The entities that the server does not know yet, as they are now, by their ids: undefined for those that have been
   * deleted.
   */
  async getUnsentCreations(): Promise<Map<string, PlainItem | undefined>> {
    const creations = new Map<string, PlainItem | undefined>();
    for (const { action, entityId, data, context } of await this.stored.getAll()) {
      const creation = creations.get(entityId);
      // A creation is sent without its entity's type.
      if (action === CommandType.CREATE) creations.set(entityId, { ...(data as PlainItem), type: context });
      else if (action === CommandType.DELETE) {
        for (const id of data as string[]) if (creations.has(id)) creations.set(id, undefined);
      } else if (creation) creations.set(entityId, applyPatch(creation, (data as PatchData).patch));
    }
    return creations;
  }

  /** The entities of this type with changes that have not been sent. */
  async getEditedIds(type: string): Promise<string[]> {
    const updates = (await this.stored.getAll()).filter(({ action }) => action === CommandType.UPDATE);
    return updates.flatMap(({ context, entityId }) => (context === type ? entityId : []));
  }

  /**
   * The updates that the events so far do not show, oldest first, by the ids of their entities. Without the one under
   * way if its event has come before the answer, nor what the server has refused before that.
   */
  async getUnsentUpdates(): Promise<Map<string, PatchData[]>> {
    const updates = new Map<string, PatchData[]>();
    if (!this.hasUnsent() && !this.late.length) return updates;
    // Before the store is read: a command that is accepted during the read may still be found there.
    const { request, sent } = this.run ?? {};
    const shown = request && sent?.isShown ? sent.command : undefined;
    const stored = await this.stored.getKnown();
    const late = this.late.map(({ command }) => command);
    const commands = new Map([...late, ...stored].map((command) => [command.id, command]));
    for (const { action, entityId, createdDate, data } of commands.values()) {
      const isOlder = shown?.entityId === entityId && createdDate <= shown.createdDate;
      if (action !== CommandType.UPDATE || isOlder) continue;
      updates.set(entityId, [...(updates.get(entityId) ?? []), data as PatchData]);
    }
    return updates;
  }

  /**
   * Takes note of an event. The update that it shows is not laid over later ones: a colleague may have replaced its
   * value.
   */
  confirm(changes: PlainItem): void {
    for (const update of [...this.late, this.run?.sent]) {
      if (update?.command.entityId !== changes.id || update.isShown) continue;
      update.isShown = shows(changes, update.patch);
      if (update.isShown) continue;
      update.hidesNews = true;
      // Events come in the order of the updates. After A to B to A, one that has A may be older than both.
      break;
    }
    this.late = this.late.filter(({ isShown }) => !isShown);
  }

  /** Resolves when the command is stored, whatever becomes of it later. */
  async push(command: CommandDto): Promise<void> {
    // Asked for once more, the change of an item may be accepted.
    this.dropped = this.dropped.filter((earlier) => !idsOf(earlier).some((id) => idsOf(command).includes(id)));
    // Another tab may be sending what is stored.
    await this.stored.add(command, () => !this.run && !this.otherTabs);
    this.sendNext();
  }

  /**
   * Does nothing while nobody is logged in. Can be called while the queue is sending: refused commands that are still
   * stored are then tried again.
   */
  async start(): Promise<void> {
    if (!this.isSessionOpen()) return;
    const run = (this.run ??= { isReady: false });
    await this.refresh();
    for (const entry of this.stored.entries) entry.isSkipped = false;
    run.isReady = true;
    this.sendNext();
  }

  stop(): void {
    const request = this.run?.request;
    this.run = undefined;
    request?.cancel();
    this.otherTabs?.pass();
    for (const entry of this.stored.entries) Object.assign(entry, { isNew: false, wait: undefined, serverErrors: 0 });
  }

  addHandler(context: string, action: CommandType, handler: CommandHandler): this {
    const key = keyOf({ context, action });
    if (this.handlers.has(key)) logger.warn(`action already registered ${action}, ${context}`);
    else this.handlers.set(key, handler);
    return this;
  }

  async clear(): Promise<void> {
    this.stop();
    this.late = [];
    await this.stored.clear();
  }

  async size(): Promise<number> {
    return (await this.stored.getAll()).length;
  }

  private purge(): void {
    // The store of a browser also holds the commands of other users. `PurgeCache` removes those of the one who has
    // left.
    if (this.otherTabs) return this.stop();
    this.clear().catch((error: unknown) => logger.error('the commands could not be removed', error));
  }

  private read(): void {
    this.refresh().catch(() => {});
  }

  private async refresh(): Promise<void> {
    // Another tab has sent these commands. Screens show a comment as waiting until this event.
    for (const { command } of await this.stored.read()) this.bus.trig(CommandQueueEvents.sent, command.entityId);
  }

  private startSafely(): void {
    this.start().catch((error: unknown) => {
      logger.error('the stored commands could not be read', error);
      this.restartLater();
    });
  }

  private sendNext(): void {
    const { run } = this;
    if (!run?.isReady || run.request) return;
    const entry = findSendable(this.stored.entries);
    if (!entry) {
      this.otherTabs?.pass();
      return this.announceEnd();
    }
    // A phone takes its time to store the removal of an inspection's form. That of the inspection may have been refused
    // meanwhile.
    if (this.dropped.some((earlier) => dependsOn(entry.command, earlier))) {
      entry.isSkipped = true;
      void this.drop(entry.command);
      return this.sendNext();
    }
    // The store is read anew when the turn comes: another tab may have sent the command by then.
    if (this.otherTabs?.take(() => this.startSafely()) ?? true) this.send(entry, run);
  }

  private send(entry: QueueEntry, run: Run): void {
    const { command } = entry;
    const handler = this.handlers.get(keyOf(command));
    if (!handler) {
      logger.error(`not found handler for context:${command.context}, action${command.action}`);
      return this.leave(entry, run);
    }
    run.sent = undefined;
    const updates = this.stored.getUpdates(command).map((each) => each.command.data as PatchData);
    run.request = handler(command.data as never, updates, (patch) => (run.sent = patch && { command, patch }));
    run.request.then(
      () => void this.onSent(entry, run),
      (failure) => void this.onFailed(entry, run, failure),
    );
  }

  private async onSent(entry: QueueEntry, run: Run): Promise<void> {
    const { command } = entry;
    entry.isSent = true;
    if (run.sent && !run.sent.isShown) this.awaitEvent(run.sent);
    await this.stored.remove(command, true);
    this.bus.trig(CommandQueueEvents.sent, command.entityId, command.context, creationOf(command));
    this.leave(entry, run);
  }

  private awaitEvent(update: SentUpdate): void {
    this.late = [...this.late, update];
    setTimeout(() => {
      if (!this.late.includes(update)) return;
      this.late = this.late.filter((each) => each !== update);
      const { entityId, context } = update.command;
      if (update.hidesNews) this.bus.trig(CommandQueueEvents.unconfirmed, entityId, context);
    }, EVENT_MS);
  }

  private async onFailed(entry: QueueEntry, run: Run, failure?: RequestFailure): Promise<void> {
    if (run !== this.run) return;
    const { command } = entry;
    logger.error('a change was not sent', command.context, command.action, failure?.status ?? failure?.code);
    ErrorReporterModule.captureMessage(command, 'synchronization error');

    if (RequestUtils.isLostConnectionError(failure)) {
      entry.losses = (entry.losses ?? 0) + 1;
      return this.restartLater();
    }
    const status = failure?.status;
    if (RequestUtils.isUnauthorizedStatus(status)) return this.leave(entry, run, this.delays.unauthorized);
    if (RequestUtils.isServerErrorStatus(status) || RequestUtils.isBusyStatus(status))
      return this.waitForServer(entry, run);

    const isProxy = isFromProxy(failure);
    // A code alone may mean an expired token or an internal error.
    const isRefusal = Boolean(status) && !isProxy;
    const isFinal = isRefusal && (RequestUtils.isForbiddenStatus(status) || this.stored.refusedBefore.has(command.id));
    // While its server is being replaced, a proxy may refuse a change that leaves soon after. Who is told of that
    // enters it again.
    const mayLeaveSoon = isProxy && !entry.serverErrors;
    if (isFinal || (!entry.isTold && !mayLeaveSoon)) {
      this.tellUser(command, failure, isFinal);
      entry.isTold = true;
    }
    if (isFinal) {
      const dependent = this.stored.entries.filter((other) => dependsOn(other.command, command));
      for (const refused of [...dependent, entry]) await this.drop(refused.command);
    } else if (isRefusal) this.stored.markRefused(command.id);
    else if (isProxy) {
      if (command.action === CommandType.CREATE) return this.waitForServer(entry, run);
      entry.serverErrors++;
      this.tryAgainLater();
    }
    this.leave(entry, run);
  }

  private async drop(command: CommandDto): Promise<void> {
    // Before the command goes: an app that is killed in between still has to take the change off the phone.
    const creation = creationOf(command);
    const { noAccess, notRemoved } = CommandQueueEvents;
    for (const id of idsOf(command)) {
      if (command.action === CommandType.DELETE) this.bus.trig(notRemoved, id, command.context);
      this.bus.trig(noAccess, id, command.context, creation);
    }
    this.dropped = [...this.dropped, command];
    await this.stored.remove(command);
  }

  /** The `online` event restarts the queue, but a single request may fail without the app going offline. */
  private restartLater(): void {
    this.stop();
    setTimeout(() => {
      if (this.isOnline()) this.startSafely();
    }, this.delays.reconnect);
  }

  /**
   * The device may leave the network of this proxy without ever being offline, and then no `online` event restarts the
   * queue.
   */
  private tryAgainLater(): void {
    clearTimeout(this.proxyTimer);
    this.proxyTimer = setTimeout(() => {
      if (this.run) this.startSafely();
    }, this.delays.serverError);
  }

  /** What builds on the command waits as well: the server would refuse a comment on a task that it does not have. */
  private waitForServer(entry: QueueEntry, run: Run): void {
    entry.serverErrors++;
    this.leave(entry, run, this.delays.serverError);
  }

  /** Goes on without the command for some time, or else until the next start. */
  private leave(entry: QueueEntry, run: Run, waitMs?: number): void {
    run.request = undefined;
    if (waitMs) {
      const wait = setTimeout(() => {
        // A wait that was cut short must not end the next one, or the attempts would multiply.
        if (entry.wait !== wait) return;
        entry.wait = undefined;
        this.sendNext();
      }, waitMs);
      entry.wait = wait;
    } else entry.isSkipped = true;
    this.sendNext();
  }

  private tellUser(command: CommandDto, failure: RequestFailure | undefined, isFinal: boolean): void {
    const { entityId, data } = command;
    // The user knows that the item was not created. Of its later changes he would read that somebody had deleted it.
    if (this.dropped.some((earlier) => earlier.entityId === entityId && earlier.action === CommandType.CREATE)) return;
    const reason = translateText(failure?.message || 'system.errorHttpParse');
    const label = labelOf(data);
    const text = label
      ? translateText('commandQueue.refusedItem', escapeHtml(label), reason)
      : translateText('commandQueue.refused', reason);
    if (!isFinal) return notify('error', text);
    const known = [label, (data as PatchData).formerLists];
    notify('error', withTexts(text, this.findEntered(command), known), UNTIL_CLOSED);
  }

  /** What the user has entered. A new item is refused together with its later changes. */
  private findEntered(refused: CommandDto): Partial<PlainItem> {
    const creation = creationOf(refused);
    const commands = creation ? this.stored.entries.map(({ command }) => command) : [refused];
    const updates = commands.filter(
      ({ action, entityId }) => action === CommandType.UPDATE && entityId === refused.entityId,
    );
    return updates.reduce(
      (item, { data }) => applyPatch(item, (data as PatchData).patch),
      creation ?? ({} as PlainItem),
    );
  }

  private announceEnd(): void {
    if (!this.isEndAwaited) return;
    this.isEndAwaited = false;
    this.bus.trig(CommandQueueEvents.allRequestsDone, null);
  }
}

const creationOf = ({ action, data }: CommandDto) => (action === CommandType.CREATE ? (data as PlainItem) : undefined);
const keyOf = ({ context, action }: Pick<CommandDto, 'context' | 'action'>) => `${context} ${action}`;
