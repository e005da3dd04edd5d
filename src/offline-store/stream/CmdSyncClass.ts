import { CacheCommands } from '../storage/CacheCommands';
import { QueueStorage } from '../storage/QueueStorage';
import { type QueueWorld, queueWorld } from '../storage/queueWorld';
import type { SnapshotStore } from '../storage/SnapshotStore';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { CommandStorage } from './CommandStorage';
import type { ReceivedCommand } from './Stream';

/** Follows the commands of one entry at a time, such as the open plan, and keeps them on the phone. */
export class CmdSyncClass {
  private readonly storage: QueueStorage<ReceivedCommand>;
  private entryId: string | undefined;
  private commands: ReceivedCommand[] = [];
  /** Sessions are opened one after another: they share the storage. */
  private opening: Promise<unknown> = Promise.resolve();

  constructor(
    name: string,
    { max }: { max: number },
    world: QueueWorld = queueWorld,
    cacheModule: SnapshotStore = CacheCommands,
  ) {
    const options = { max, cacheModule, useChunks: false, useDetector: false };
    this.storage = new QueueStorage<ReceivedCommand>(name, options, world);
    world.bus.on(StreamEvents.onStreamMessageGet, ({ entryId, commands }) => {
      if (entryId === this.entryId) this.add(commands);
    });
  }

  /** Returns all commands of the entry: those that the caller knows, and those on the phone. */
  openSession(entryId: string, known: readonly ReceivedCommand[] = []): Promise<readonly ReceivedCommand[]> {
    const opened = this.opening.then(() => this.open(entryId, known));
    this.opening = opened.catch(() => {});
    return opened;
  }

  getLenOfCmds(): number {
    return this.commands.length;
  }

  getLastCmdId(): string | undefined {
    return this.commands.at(-1)?.id;
  }

  private async open(entryId: string, known: readonly ReceivedCommand[]): Promise<readonly ReceivedCommand[]> {
    if (this.entryId) CommandStorage.clearByEntryId(this.entryId);
    this.entryId = undefined;
    if (this.storage.storageFileName() !== entryId) {
      // The latest commands of the former entry are not in its file yet.
      await this.save(await this.read());
      this.storage.storageFileName(entryId);
    }
    const stored = await this.read();
    const merged = [...new Map([...known, ...stored].map((command) => [command.id, command])).values()];
    if (merged.length !== stored.length) await this.save(merged);
    this.commands = merged;
    this.entryId = entryId;
    const lastId = this.getLastCmdId();
    if (lastId) CommandStorage.setLastCmdId(entryId, lastId);
    return merged;
  }

  private add(received: readonly ReceivedCommand[]): void {
    const ids = new Set(this.commands.map(({ id }) => id));
    this.commands = [...this.commands, ...received.filter(({ id }) => !ids.has(id))];
    this.storage.commitItems(this.commands, received);
  }

  private read(): Promise<ReceivedCommand[]> {
    return new Promise((resolve) => this.storage.startQu((commands) => resolve(commands)));
  }

  private save(commands: readonly ReceivedCommand[]): Promise<void> {
    return new Promise((resolve, reject) => {
      if (!commands.length) return resolve();
      this.storage
        .saveToExternal(commands)
        .done(() => resolve())
        .fail(reject);
    });
  }
}
