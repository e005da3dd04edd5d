import type { Specification } from '~/data/core/specification/Specification';
import type { CommandDto } from './CommandDto';

/** Keeps the commands until the server has them. A write that fails rejects. */
export interface CommandStore {
  add(command: CommandDto): Promise<void>;
  /** Replaces the stored command of the same id. */
  update(command: CommandDto): Promise<void>;
  remove(id: string): Promise<void>;
  /** Oldest first. */
  getAll(): Promise<CommandDto[]>;
  getFirst(specification: Specification): Promise<CommandDto | undefined>;
  getWhere(specification: Specification): Promise<CommandDto[]>;
  clear(): Promise<void>;
  count(): Promise<number>;
}
