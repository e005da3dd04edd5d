import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { Specification } from '~/data/core/specification/Specification';
import { NoRoomException } from '~/kernel/base/NoRoomException';
import { translateText } from '~/kernel/ports/translateText';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { BrowserCommands } from './BrowserCommands';
import type { CommandDto } from './CommandDto';
import type { CommandStore } from './CommandStore';
import { withItemId } from './withItemId';

/** Keeps the few commands of a browser's user in local storage, in the order in which they were added. */
export class LsQueueRepository implements CommandStore {
  constructor(
    private readonly commands: Pick<BrowserCommands, 'read' | 'save'>,
    private readonly getUserId: () => string | null = () => CurrentUser.getUserId(),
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
    this.write([]);
  }

  async count(): Promise<number> {
    return this.read().length;
  }

  private read(): CommandDto[] {
    return this.commands.read(this.getUserId()).map(withItemId);
  }

  private write(commands: CommandDto[]): void {
    if (!this.commands.save(this.getUserId(), commands))
      throw new NoRoomException(translateText('commandQueue.storageFull'));
  }
}
