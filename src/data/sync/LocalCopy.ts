import type { CommandDto } from '~/data/queue/CommandDto';
import type { ParsedEvent } from './ParsedEvent';

/** The phone's own copy of a server's entities. */
export interface LocalCopy {
  /** Brings the copy up to date before it downloads what is missing. */
  start(): void;
  /** Stores the events of one message before they are raised on the bus. If it rejects, the message is requested again later. */
  write(events: readonly ParsedEvent[]): Promise<void>;
  /** Forgets everything, and downloads it anew. */
  reset(): Promise<void>;
  /** The unsent changes, for diagnosis. */
  getAllCommands(): Promise<CommandDto[]>;
}
