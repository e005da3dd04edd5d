import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { CommandStorageEvents } from '~/vocabulary/events/CommandStorageEvents';

type Ids = Readonly<Record<string, string>>;

/**
 * Remembers the last command received for each entry, such as a user. A browser forgets it with the page, like the data
 * that the commands have changed.
 */
export class CommandStorageClass {
  private ids: Ids | undefined;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly stored: Pick<LsStorage<Ids>, 'read' | 'save' | 'clear'> | undefined = platform.isNative
      ? new LsStorage('last-commands')
      : undefined,
  ) {}

  getLastCmdId(entryId: string): string | undefined {
    return this.read()[entryId];
  }

  setLastCmdId(entryId: string, id: string): void {
    this.write({ ...this.read(), [entryId]: id });
    this.bus.trig(CommandStorageEvents.onSaved, entryId);
  }

  clearByEntryId(entryId: string): void {
    const { [entryId]: _, ...others } = this.read();
    this.write(others);
  }

  clearStorage(): void {
    this.ids = {};
    this.stored?.clear();
  }

  private read(): Ids {
    if (!this.ids) {
      const stored = this.stored?.read();
      this.ids = isPlainObject(stored) ? (stored as Ids) : {};
    }
    return this.ids;
  }

  private write(ids: Ids): void {
    this.ids = ids;
    this.stored?.save(ids);
  }
}

export const CommandStorage = new CommandStorageClass();
