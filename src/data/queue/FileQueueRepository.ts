import { NoRoomException } from '~/kernel/base/NoRoomException';
import { translateText } from '~/kernel/ports/translateText';
import type { PhoneList } from '~/kernel/storage/PhoneList';
import type { Specification } from '../core/specification/Specification';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';
import type { CommandDto } from './CommandDto';
import type { CommandStore } from './CommandStore';
import { withItemId } from './withItemId';

/** Keeps the few commands that a phone has outside its database, in the order in which they were added. */
export class FileQueueRepository implements CommandStore {
  /** Changes run one after another, since each begins with a read. */
  private lastChange: Promise<unknown> = Promise.resolve();

  constructor(private readonly file: Pick<PhoneList<CommandDto>, 'read' | 'save'>) {}

  add(command: CommandDto): Promise<void> {
    return this.change((commands) => [...commands, command]);
  }

  update(command: CommandDto): Promise<void> {
    return this.change((commands) => commands.map((stored) => (stored.id === command.id ? command : stored)));
  }

  remove(id: string): Promise<void> {
    return this.change((commands) => commands.filter((command) => command.id !== id));
  }

  async getAll(): Promise<CommandDto[]> {
    return (await this.file.read()).map(withItemId);
  }

  async getFirst(specification: Specification): Promise<CommandDto | undefined> {
    return (await this.getWhere(specification))[0];
  }

  async getWhere(specification: Specification): Promise<CommandDto[]> {
    return SpecificationUtils.getSatisfiedItems(specification, await this.getAll());
  }

  clear(): Promise<void> {
    return this.change(() => []);
  }

  async count(): Promise<number> {
    return (await this.getAll()).length;
  }

  private change(edit: (commands: readonly CommandDto[]) => readonly CommandDto[]): Promise<void> {
    const done = this.lastChange.then(async () => {
      const former = await this.file.read();
      const changed = edit(former);
      if ((!changed.length && !former.length) || (await this.file.save(changed))) return;
      void this.file.save(former);
      throw new NoRoomException(translateText('commandQueue.phoneFull'));
    });
    this.lastChange = done.catch(() => {});
    return done;
  }
}
