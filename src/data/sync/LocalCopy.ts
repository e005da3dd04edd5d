import type { CommandDto, PatchData } from '~/data/queue/CommandDto';
import type { ParsedEvent } from './ParsedEvent';

/** By the ids of the entities. */
export type UnsentUpdates = ReadonlyMap<string, readonly PatchData[]>;

/** The phone's own copy of a server's entities. */
export interface LocalCopy {
  /** Downloads what is missing, each time after `prepare`. */
  start(prepare: () => Promise<unknown>): void;
  /**
   * Has everything read again that is here already, since events about it may have been missed. Store the event from
   * which on they are known only when this resolves: the app may be killed in between.
   */
  renew(): Promise<void>;
  /**
   * Stores events before they are raised on the bus. If it rejects, they are requested again later. `isReplay` tells
   * events that were missed from those that have just happened.
   */
  write(events: readonly ParsedEvent[], isReplay: boolean): Promise<void>;
  /** The user's changes that are newer than any event so far. */
  getUnsentUpdates(): Promise<UnsentUpdates>;
  /** Forgets everything, and downloads it anew. */
  reset(): Promise<void>;
  /** The unsent changes, for diagnosis. */
  getAllCommands(): Promise<CommandDto[]>;
}
