import type { CommandDto } from '~/data/queue/CommandDto';
import type { ParsedEvent } from './ParsedEvent';

/** The phone's own copy of a server's entities. */
export interface LocalCopy {
  /** Brings the copy up to date before it downloads what is missing. */
  start(): void;
  /**
   * Stores events before they are raised on the bus. If it rejects, they are requested again later. `isReplay` tells events that were
   * missed from those that have just happened.
   */
  write(events: readonly ParsedEvent[], isReplay: boolean): Promise<void>;
  /** Forgets everything, and downloads it anew. */
  reset(): Promise<void>;
  /** The unsent changes, for diagnosis. */
  getAllCommands(): Promise<CommandDto[]>;
}
