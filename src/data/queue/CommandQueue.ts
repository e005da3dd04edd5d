import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { notify } from '~/kernel/ports/notify';
import { onReadyToSend } from '~/kernel/ports/onReadyToSend';
import { translateText } from '~/kernel/ports/translateText';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { LsStorage } from '~/kernel/storage/LsStorage';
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
import { findJoinable } from './findJoinable';
import { findSendable } from './findSendable';
import { idsOf } from './idsOf';
import { labelOf } from './labelOf';
import { wouldOvertake } from './mustFollow';
import type { OtherTabs } from './OtherTabs';
import type { QueueEntry } from './QueueEntry';

/** A request under way: an `HttpRequest`. */
export interface SentCommand {
  then(onDone: () => void, onFail: (failure?: RequestFailure) => void): unknown;
  cancel(): void;
}

// The context that registers a handler knows the type of its data.
export type CommandHandler = (data: never, readUpdates: ReadUpdates) => SentCommand;

/** Reads the stored updates of the same item up to this one, oldest first, also those that the server has refused. */
export type ReadUpdates = () => Promise<PatchData[]>;

interface Run {
  /** Oldest first. */
  entries: QueueEntry[];
  /** The stored commands are among the entries. */
  isRead: boolean;
  request?: SentCommand;
  /** What the latest request sends. */
  sent?: CommandDto;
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

/** The ids of commands that the server has refused. No column of their table: a phone drops a table whose columns change. */
const refusals = new LsStorage<string[]>('refused-changes');

const logger = makeLogger('command-queue');

/**
 * Sends the user's changes, one at a time and in their order, and keeps each until the server has it.
 *
 * A change that fails for a while is tried again later. It holds back only what builds on it; everything else goes on.
 */
export class CommandQueue {
  private readonly handlers = new Map<string, CommandHandler>();
  /** Present while the queue is sending. */
  private run: Run | undefined;
  /** The commands pushed since the queue stopped. Only these are certain to be unsent, so only these can be merged. */
  private untried: QueueEntry[] = [];
  /** Commands whose refusal the user has been told of since the app was started. */
  private readonly refused = new Set<string>();
  private readonly refusedBefore: ReadonlySet<string> = new Set(refusals.read());
  private isEndAwaited = false;
  private stopTimer: ReturnType<typeof setTimeout> | undefined;
  private storeWork: Promise<unknown> = Promise.resolve();
  private lastDate: number | undefined;
  /** The older stream has had its time. */
  private isTurn = false;
  /** How many commands are stored; unknown until the store has been read. */
  private stored: number | undefined;
  private otherTabs: Pick<OtherTabs, 'take' | 'pass'> | undefined;

  constructor(
    private readonly store: CommandStore,
    private readonly bus: EventBus = Broadcast,
    private readonly isOnline: () => boolean = OnlineCheck.isOnline,
    private readonly isSessionOpen: () => boolean = OpenSession.isOpen,
    private readonly delays: Readonly<typeof DELAYS> = DELAYS,
  ) {}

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
      this.count();
      if (this.isTurn) this.startSafely();
    });
    this.bus.on(CalverinEvents.onLogout, () => this.stop());
    this.count();
    otherTabs?.onChange(() => {
      if (this.run) this.startSafely();
      else this.count();
    });
    this.bus.on(OnlineCheckEvents.offline, () => {
      clearTimeout(this.stopTimer);
      this.stopTimer = setTimeout(() => this.stop(), this.delays.stop);
    });
    // Subscribed first, so that no command of this user is sent with the token of the next.
    this.bus.on(PurgeCacheEvents.onBeforePurge, undefined, () => void this.purge(), undefined, true);
  }

  get isWorking(): boolean {
    return Boolean(this.run);
  }

  /** Whether the server lacks a change of the user, as far as is known yet. */
  hasUnsent(): boolean {
    return this.stored !== 0;
  }

  /** The entities that the server does not know yet, as they are now, by their ids: undefined for those that have been deleted. */
  async getUnsentCreations(): Promise<Map<string, PlainItem | undefined>> {
    const creations = new Map<string, PlainItem | undefined>();
    for (const { action, entityId, data, context } of await this.inStore(() => this.store.getAll())) {
      const creation = creations.get(entityId);
      // What is sent names no type.
      if (action === CommandType.CREATE) creations.set(entityId, { ...(data as PlainItem), type: context });
      else if (action === CommandType.UPDATE && creation) {
        creations.set(entityId, applyPatch(creation, (data as PatchData).patch));
      }
      if (action !== CommandType.DELETE) continue;
      for (const id of data as string[]) if (creations.has(id)) creations.set(id, undefined);
    }
    return creations;
  }

  /**
   * The updates that are newer than any event so far, by the ids of their entities. The one under way is left out, with those before it:
   * the server may have it already, and a colleague may have replaced its value since.
   */
  async getUnsentPatches(): Promise<Map<string, PatchOperation[]>> {
    const patches = new Map<string, PatchOperation[]>();
    if (!this.hasUnsent()) return patches;
    // Before the store is read: a command that is accepted during the read may still be found there.
    const sent = this.run?.request && this.run.sent;
    for (const { action, entityId, createdDate, data } of await this.inStore(() => this.store.getAll())) {
      const mayHaveArrived = entityId === sent?.entityId && createdDate <= sent.createdDate;
      if (action !== CommandType.UPDATE || mayHaveArrived) continue;
      patches.set(entityId, [...(patches.get(entityId) ?? []), ...(data as PatchData).patch]);
    }
    return patches;
  }

  /** Resolves when the command is stored, whatever becomes of it later. */
  push(command: CommandDto): Promise<void> {
    return this.inStore(async () => {
      if (!this.run && (await this.mergeIntoStored(command))) return;
      const stamped = { ...command, createdDate: await this.nextDate(command.createdDate) };
      await this.store.add(stamped);
      this.stored = (this.stored ?? 0) + 1;
      if (!this.run) this.untried.push(toEntry(stamped));
      // A run that has not read the store yet will find it there.
      else if (this.run.isRead) this.append(stamped, this.run);
    });
  }

  /**
   * Does nothing while nobody is logged in. Can be called while the queue is sending: refused commands that are still stored are then
   * tried again.
   */
  async start(): Promise<void> {
    if (!this.isSessionOpen()) return;
    const run = (this.run ??= { entries: [], isRead: false });
    await this.inStore(async () => {
      this.untried = [];
      const commands = await this.store.getAll();
      this.stored = commands.length;
      const stored = commands.filter((command) => this.hasHandler(command)).map(toEntry);
      const known = new Map(run.entries.map((entry) => [entry.command.id, entry]));
      this.announceSentElsewhere(run, commands);
      run.entries = stored.map((entry) => known.get(entry.command.id) ?? entry);
      run.isRead = true;
    });
    this.sendNext();
  }

  stop(): void {
    const request = this.run?.request;
    this.run = undefined;
    request?.cancel();
    this.otherTabs?.pass();
  }

  addHandler(context: string, action: CommandType, handler: CommandHandler): this {
    const key = keyOf({ context, action });
    if (this.handlers.has(key)) logger.warn(`action already registered ${action}, ${context}`);
    else this.handlers.set(key, handler);
    return this;
  }

  async clear(): Promise<void> {
    this.stop();
    await this.inStore(async () => {
      await this.store.clear();
      refusals.clear();
      this.stored = 0;
    });
  }

  size(): Promise<number> {
    return this.inStore(() => this.store.count());
  }

  private async purge(): Promise<void> {
    // The store of a browser also holds the commands of other users. `PurgeCache` removes those of the one who has left.
    if (this.otherTabs) return this.stop();
    try {
      await this.clear();
    } catch (error) {
      logger.error('the commands could not be removed', error);
    }
  }

  private count(): void {
    this.stored = undefined;
    void this.inStore(async () => (this.stored = await this.store.count())).catch(() => {});
  }

  private startSafely(): void {
    this.start().catch((error: unknown) => {
      logger.error('the stored commands could not be read', error);
      this.restartLater();
    });
  }

  /** Runs the operations on the store one at a time: overlapping ones would lose changes. */
  private inStore<T>(work: () => Promise<T>): Promise<T> {
    const result = this.storeWork.then(work);
    this.storeWork = result.catch(() => {});
    return result;
  }

  /** A later date than that of any other command, also when the clock was set back. */
  private async nextDate(now: number): Promise<number> {
    this.lastDate ??= (await this.store.getAll()).at(-1)?.createdDate ?? 0;
    return (this.lastDate = Math.max(now, this.lastDate + 1));
  }

  /** Joins the updates of one entity while nothing is being sent. */
  private async mergeIntoStored(command: CommandDto): Promise<boolean> {
    // Another tab may be sending the stored one.
    if (this.otherTabs) return false;
    const joined = findJoinable(toEntry(command), this.untried);
    const stored = joined && (await this.store.getFirst(SpecificationUtils.findById(joined.command.id)));
    if (!stored) return false;
    const former = stored.data as PatchData;
    const later = command.data as PatchData;
    const patch = [...former.patch, ...later.patch];
    const formerLists = later.formerLists && { ...later.formerLists, ...former.formerLists };
    await this.store.update({ ...stored, data: { ...former, patch, ...(formerLists && { formerLists }) } });
    return true;
  }

  /** Screens show a comment as waiting until they hear of it. */
  private announceSentElsewhere(run: Run, stored: readonly CommandDto[]): void {
    const ids = new Set(stored.map(({ id }) => id));
    for (const { command } of run.entries) {
      if (!ids.has(command.id) && command !== run.sent) this.bus.trig(CommandQueueEvents.sent, command.entityId);
    }
  }

  private hasHandler(command: CommandDto): boolean {
    if (this.handlers.has(keyOf(command))) return true;
    logger.error(`not found handler for context:${command.context}, action${command.action}`);
    return false;
  }

  private append(command: CommandDto, run: Run): void {
    if (!this.hasHandler(command)) return;
    const entry = toEntry(command);
    // The server may have recovered, so a failing command that would be overtaken is tried once more first.
    for (const earlier of run.entries) if (wouldOvertake(entry, earlier)) endWait(earlier);
    run.entries.push(entry);
    this.sendNext();
  }

  private sendNext(): void {
    const { run } = this;
    if (!run?.isRead || run.request) return;
    const entry = findSendable(run.entries);
    if (!entry) {
      this.otherTabs?.pass();
      return this.announceEnd();
    }
    // The store is read anew when the turn comes: another tab may have sent the command by then.
    if (this.otherTabs?.take(() => this.startSafely()) ?? true) this.send(entry, run);
  }

  private send(entry: QueueEntry, run: Run): void {
    const { command } = entry;
    const handler = this.handlers.get(keyOf(command))!;
    run.sent = command;
    run.request = handler(command.data as never, () => this.readUpdates(command));
    run.request.then(
      () => void this.onSent(entry, run),
      (failure) => void this.onFailed(entry, run, failure),
    );
  }

  private readUpdates({ context, entityId, createdDate }: CommandDto): Promise<PatchData[]> {
    return this.inStore(async () => {
      const updates = (await this.store.getAll()).filter(
        (stored) => stored.action === CommandType.UPDATE && stored.context === context && stored.entityId === entityId,
      );
      return updates.filter((update) => update.createdDate <= createdDate).map(({ data }) => data as PatchData);
    });
  }

  private async onSent(entry: QueueEntry, run: Run): Promise<void> {
    await this.forget(entry.command, run);
    this.bus.trig(CommandQueueEvents.sent, entry.command.entityId);
    this.leave(entry, run);
  }

  /** The earlier updates of the entity were refused. Sent once more, their values would overwrite those that the server has now. */
  private async dropReplaced({ action, context, entityId, createdDate, data }: CommandDto, run: Run): Promise<void> {
    if (action !== CommandType.UPDATE || !(this.refused.size || this.refusedBefore.size)) return;
    const sent = (data as PatchData).patch.map(({ path }) => `${path}/`);
    for (const former of await this.store.getAll()) {
      const isOlder = former.createdDate < createdDate && former.entityId === entityId && former.context === context;
      if (!isOlder || former.action !== action) continue;
      const formerData = former.data as PatchData;
      const patch = formerData.patch.filter(({ path }) => !sent.some((whole) => `${path}/`.startsWith(whole)));
      if (patch.length) await this.store.update({ ...former, data: { ...formerData, patch } });
      else await this.remove(former.id);
      // A start that came meanwhile has put it back among the entries, with all its values.
      run.entries = run.entries.filter(({ command }) => command.id !== former.id);
    }
  }

  private async onFailed(entry: QueueEntry, run: Run, failure?: RequestFailure): Promise<void> {
    if (run !== this.run) return;
    const { command } = entry;
    logger.error('a change was not sent', command.context, command.action, failure?.status ?? failure?.code);
    ErrorReporterModule.captureMessage(command, 'synchronization error');

    if (RequestUtils.isLostConnectionError(failure)) return this.restartLater();
    const status = failure?.status;
    if (RequestUtils.isUnauthorizedStatus(status)) return this.tryLater(entry, run, this.delays.unauthorized);
    if (RequestUtils.isServerErrorStatus(status) || RequestUtils.isBusyStatus(status)) {
      entry.serverErrors++;
      return this.tryLater(entry, run, this.delays.serverError);
    }

    this.tellUser(command, failure);
    this.refused.add(command.id);
    // A code alone may mean an expired token or an internal error. A text is the page of a proxy whose server is away.
    const isRefusal = Boolean(status) && !(failure?.data && typeof failure.data === 'string');
    if (isRefusal && (RequestUtils.isForbiddenStatus(status) || this.refusedBefore.has(command.id))) {
      // Before the command goes: an app that is killed in between still has to take the change off the phone.
      for (const id of idsOf(command)) this.bus.trig(CommandQueueEvents.noAccess, id, command.context);
      await this.forget(command);
    } else if (isRefusal) markRefused(command.id, true);
    this.leave(entry, run);
  }

  /** The `online` event restarts the queue, but a single request may fail without the app going offline. */
  private restartLater(): void {
    this.stop();
    setTimeout(() => {
      if (this.isOnline()) this.startSafely();
    }, this.delays.reconnect);
  }

  private tryLater(entry: QueueEntry, run: Run, waitMs: number): void {
    run.request = undefined;
    entry.wait = setTimeout(() => {
      endWait(entry);
      this.sendNext();
    }, waitMs);
    this.sendNext();
  }

  private async forget(command: CommandDto, acceptedIn?: Run): Promise<void> {
    try {
      await this.inStore(async () => {
        if (acceptedIn) await this.dropReplaced(command, acceptedIn);
        await this.remove(command.id);
      });
    } catch (error) {
      logger.error('a command could not be removed', error);
    }
  }

  private async remove(id: string): Promise<void> {
    await this.store.remove(id);
    markRefused(id, false);
    this.stored = Math.max((this.stored ?? 1) - 1, 0);
  }

  private leave(entry: QueueEntry, run: Run): void {
    run.entries = run.entries.filter((other) => other !== entry);
    run.request = undefined;
    this.sendNext();
  }

  private tellUser({ id, data }: CommandDto, failure?: RequestFailure): void {
    if (this.refused.has(id)) return;
    const reason = translateText(failure?.message || 'system.errorHttpParse');
    const label = escapeHtml(labelOf(data));
    notify(
      'error',
      label ? translateText('commandQueue.refusedItem', label, reason) : translateText('commandQueue.refused', reason),
    );
  }

  private announceEnd(): void {
    if (!this.isEndAwaited) return;
    this.isEndAwaited = false;
    this.bus.trig(CommandQueueEvents.allRequestsDone, null);
  }
}

const keyOf = ({ context, action }: Pick<CommandDto, 'context' | 'action'>) => `${context} ${action}`;

const toEntry = (command: CommandDto): QueueEntry => ({ command, serverErrors: 0 });

/** The server may be mended by the next run of the app. If it refuses the command then too, the command is dropped. */
function markRefused(id: string, isRefused: boolean): void {
  const others = refusals.read() ?? [];
  if (others.includes(id) === isRefused) return;
  refusals.save(isRefused ? [...others, id] : others.filter((other) => other !== id));
}

function endWait(entry: QueueEntry): void {
  clearTimeout(entry.wait);
  entry.wait = undefined;
}
