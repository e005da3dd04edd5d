import type { BrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { CommandDto } from './CommandDto';

interface StoredCommand extends CommandDto {
  /** Earlier versions of the app did not store it. */
  userId?: string | null;
}

export const COMMANDS_KEY = 'command-queue-storage';

/** A comment names its author itself. A command that names nobody belongs to whoever asks. */
function isOf(userId: string | null, { userId: named, data }: StoredCommand): boolean {
  const owner = named ?? (isPlainObject(data) ? data.owner : undefined);
  return !owner || owner === userId;
}

/** The commands of a browser, whose users share its local storage: each reads and writes only his own. */
export class BrowserCommands {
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
    return this.store<StoredCommand[]>(this.key, [...others, ...own]) !== null;
  }

  /** Calls back when another tab has changed the commands. */
  onChange(listener: () => void): void {
    this.store.on(({ key }) => {
      if (key === this.key) listener();
    });
  }

  private readAll(): StoredCommand[] {
    const stored = this.store<StoredCommand[]>(this.key);
    return Array.isArray(stored) ? stored : [];
  }
}
