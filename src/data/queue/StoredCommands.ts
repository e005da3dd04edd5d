import { makeLogger } from '~/kernel/base/makeLogger';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { deepCopy } from '~/kernel/values/objects/deepCopy';
import { CommandType } from '~/vocabulary/CommandType';
import type { CommandDto, PatchData } from './CommandDto';
import type { CommandStore } from './CommandStore';
import { findJoinable } from './findJoinable';
import { wouldOvertake } from './mustFollow';
import type { QueueEntry } from './QueueEntry';
import { withoutSent } from './withoutSent';

/**
 * The ids of commands that the server has refused. No column of their table: a phone drops a table whose columns
 * change.
 */
const refusals = new LsStorage<string[]>('refused-changes');

const logger = makeLogger('command-queue');

const toEntry = (command: CommandDto, isNew = false): QueueEntry => ({ command, isNew, serverErrors: 0 });

/** The merged command keeps the place of the earlier one. */
function join(earlier: CommandDto, later: CommandDto): CommandDto {
  const [former, latter] = [earlier.data, later.data] as [PatchData, PatchData];
  const formerLists = latter.formerLists && { ...latter.formerLists, ...former.formerLists };
  const patch = [...former.patch, ...latter.patch];
  return { ...earlier, data: { ...former, patch, ...(formerLists && { formerLists }) } };
}

/** The commands that the server does not have yet, with what is known of each. */
export class StoredCommands {
  /** Oldest first. */
  entries: readonly QueueEntry[] = [];
  /** The ids of the commands that the server has refused in earlier runs of the app. */
  readonly refusedBefore: ReadonlySet<string> = new Set(refusals.read());
  private isRead = false;
  private work: Promise<unknown> = Promise.resolve();

  constructor(private readonly store: CommandStore) {}

  /** False also until the store has been read. */
  get isEmpty(): boolean {
    return this.isRead && !this.entries.length;
  }

  getAll(): Promise<CommandDto[]> {
    return this.inTurn(() => this.store.getAll());
  }

  /**
   * Without asking the store, which nobody else changes on a phone. Each event needs them, and after a day offline
   * there may be thousands.
   */
  getKnown(): Promise<CommandDto[]> {
    return this.inTurn(async () => {
      if (!this.isRead) await this.readNow();
      return this.entries.map(({ command }) => command);
    });
  }

  /** Returns the entries that have gone: another tab has sent them. */
  read(): Promise<QueueEntry[]> {
    return this.inTurn(() => this.readNow());
  }

  /** The updates of the same item up to this one, oldest first. */
  getUpdates({ id, context, entityId }: CommandDto): QueueEntry[] {
    const isOfItem = ({ command }: QueueEntry) => command.entityId === entityId && command.context === context;
    const updates = this.entries.filter((entry) => entry.command.action === CommandType.UPDATE && isOfItem(entry));
    return updates.slice(0, updates.findIndex(({ command }) => command.id === id) + 1);
  }

  /**
   * `canJoin` tells, once the store is free, whether an update may be merged into one that was added since the queue
   * stopped.
   */
  add(added: CommandDto, canJoin: () => boolean): Promise<void> {
    return this.inTurn(async () => {
      if (!this.isRead) await this.readNow();
      // The caller goes on with the item, and may change it before the command is sent.
      const command = deepCopy(added);
      const entry = toEntry(command, canJoin());
      const joinable = entry.isNew && findJoinable(entry, this.entries);
      if (joinable) return this.replace(joinable, join(joinable.command, command));
      // A later date than that of any other command, also when the clock was set back.
      const earliest = (this.entries.at(-1)?.command.createdDate ?? 0) + 1;
      entry.command = { ...command, createdDate: Math.max(command.createdDate, earliest) };
      await this.store.add(entry.command);
      // The server may have recovered, so a failing command that would be overtaken is tried once more first.
      for (const earlier of this.entries) if (wouldOvertake(entry, earlier)) earlier.wait = undefined;
      this.entries = [...this.entries, entry];
    });
  }

  /** Does not reject: what stays in the store is sent again after the next start. */
  async remove(command: CommandDto, isAccepted = false): Promise<void> {
    try {
      await this.inTurn(async () => {
        if (isAccepted) await this.dropReplaced(command);
        await this.removeNow(command);
      });
    } catch (error) {
      logger.error('a command could not be removed', error);
    }
  }

  clear(): Promise<void> {
    return this.inTurn(async () => {
      await this.store.clear();
      refusals.clear();
      this.entries = [];
      this.isRead = true;
    });
  }

  /**
   * The server may be mended by the next run of the app. If it refuses the command then too, the command is dropped.
   */
  markRefused(id: string, isRefused = true): void {
    const others = refusals.read() ?? [];
    if (others.includes(id) === isRefused) return;
    refusals.save(isRefused ? [...others, id] : others.filter((other) => other !== id));
  }

  /**
   * The earlier updates of the item were refused. Sent once more, their values would overwrite those that the server
   * has now.
   */
  private async dropReplaced(accepted: CommandDto): Promise<void> {
    if (accepted.action !== CommandType.UPDATE) return;
    for (const entry of this.getUpdates(accepted).slice(0, -1)) {
      const { command } = entry;
      const data = command.data as PatchData;
      const patch = (accepted.data as PatchData).patch.reduce(withoutSent, data.patch);
      if (patch.length) await this.replace(entry, { ...command, data: { ...data, patch } });
      else await this.removeNow(command);
    }
  }

  private async replace(entry: QueueEntry, command: CommandDto): Promise<void> {
    await this.store.update(command);
    entry.command = command;
    entry.text = undefined;
  }

  private async removeNow({ id }: CommandDto): Promise<void> {
    await this.store.remove(id);
    this.markRefused(id, false);
    this.entries = this.entries.filter(({ command }) => command.id !== id);
  }

  private async readNow(): Promise<QueueEntry[]> {
    const commands = await this.store.getAll();
    const former = new Map(this.entries.map((entry) => [entry.command.id, entry]));
    // Another tab may have changed what is stored.
    this.entries = commands.map((command) =>
      Object.assign(former.get(command.id) ?? toEntry(command), { command, text: undefined }),
    );
    this.isRead = true;
    for (const { id } of commands) former.delete(id);
    return [...former.values()];
  }

  /** Runs the operations on the store one at a time: overlapping ones would lose changes. */
  private inTurn<T>(work: () => Promise<T>): Promise<T> {
    const result = this.work.then(work);
    this.work = result.catch(() => {});
    return result;
  }
}
