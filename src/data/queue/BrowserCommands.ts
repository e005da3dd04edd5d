import type { BrowserStorage, StorageChange } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { CommandDto } from './CommandDto';

interface StoredCommand extends CommandDto {
  /** Earlier versions of the app did not store it. */
  userId?: string | null;
}

export const COMMANDS_KEY = 'command-queue-storage';

/** After this time, even a busy tab has heard of what others wrote at the same time. */
const HEARD_MS = 5000;

const toCommands = (stored: unknown) => (Array.isArray(stored) ? (stored as StoredCommand[]) : []);

/** A comment names its author itself. A command that names nobody belongs to whoever asks. */
function isOf(userId: string | null, { userId: named, data }: StoredCommand): boolean {
  const owner = named ?? (isPlainObject(data) ? data.owner : undefined);
  return !owner || owner === userId;
}

/** The commands of a browser, whose users share its local storage: each reads and writes only his own. */
export class BrowserCommands {
  private savedAt = -Infinity;

  constructor(
    private readonly store: BrowserStorage = localStore,
    private readonly key = COMMANDS_KEY,
  ) {}

  read(userId: string | null): CommandDto[] {
    return this.readAll().filter((command) => isOf(userId, command));
  }

  /** Returns false if the storage is full. */
  save(userId: string | null, commands: readonly CommandDto[]): boolean {
    const others = this.readAll().filter((command) => !isOf(userId, command));
    const own = commands.map((command) => ({ userId, ...command }));
    this.savedAt = Date.now();
    return this.store<StoredCommand[]>(this.key, [...others, ...own]) !== null;
  }

  /** Calls back when another tab has changed the commands. */
  onChange(listener: () => void): void {
    this.store.on((change) => {
      if (change.key !== this.key) return;
      this.bringBack(change);
      listener();
    });
  }

  /**
   * A tab sees what others write some milliseconds late. Its own write may have removed a command that was added just
   * before.
   */
  private bringBack({ oldValue, newValue }: StorageChange): void {
    if (Date.now() - this.savedAt > HEARD_MS) return;
    const stored = this.readAll();
    const known = new Set([...toCommands(oldValue), ...stored].map(({ id }) => id));
    const lost = toCommands(newValue).filter(({ id }) => !known.has(id));
    if (lost.length) this.store(this.key, [...stored, ...lost]);
  }

  private readAll(): StoredCommand[] {
    return toCommands(this.store(this.key));
  }
}
