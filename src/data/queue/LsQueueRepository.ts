import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { Specification } from '~/data/core/specification/Specification';
import { ClientException } from '~/kernel/base/ClientException';
import { translateText } from '~/kernel/ports/translateText';
import type { BrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import type { CommandDto } from './CommandDto';
import type { CommandStore } from './CommandStore';
import { withItemId } from './withItemId';

const KEY = 'command-queue-storage';

/** Keeps the few commands of a browser in local storage, in the order in which they were added. */
export class LsQueueRepository implements CommandStore {
  constructor(
    private readonly store: BrowserStorage = localStore,
    private readonly key = KEY,
  ) {}

  async add(command: CommandDto): Promise<void> {
    this.write([...this.read(), command]);
  }

  async update(command: CommandDto): Promise<void> {
    this.write(this.read().map((stored) => (stored.id === command.id ? command : stored)));
  }

  async remove(id: string): Promise<void> {
    const commands = this.read();
    const kept = commands.filter((command) => command.id !== id);
    if (kept.length < commands.length) this.write(kept);
  }

  async getAll(): Promise<CommandDto[]> {
    return this.read();
  }

  async getFirst(specification: Specification): Promise<CommandDto | undefined> {
    return (await this.getWhere(specification))[0];
  }

  async getWhere(specification: Specification): Promise<CommandDto[]> {
    return SpecificationUtils.getSatisfiedItems(specification, this.read());
  }

  async clear(): Promise<void> {
    this.store.remove(this.key);
  }

  async count(): Promise<number> {
    return this.read().length;
  }

  private read(): CommandDto[] {
    const stored = this.store<CommandDto[]>(this.key);
    return Array.isArray(stored) ? stored.map(withItemId) : [];
  }

  private write(commands: CommandDto[]): void {
    if (this.store(this.key, commands) === null) throw new ClientException(translateText('commandQueue.storageFull'));
  }
}
