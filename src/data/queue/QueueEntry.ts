import type { CommandDto } from './CommandDto';

/** A stored command with what is known of it in memory. */
export interface QueueEntry {
  command: CommandDto;
  /**
   * Added since the queue stopped. Only such a command is certain to be unsent, so only it can be merged with a later
   * one.
   */
  isNew: boolean;
  /** The user has been told that the server has refused it. */
  isTold?: boolean;
  /** The server has it. It is still here only if it could not be taken out of the store. */
  isSent?: boolean;
  /** Left out until the next start of the queue. Only what must not go without it stays too. */
  isSkipped?: boolean;
  /** How many server errors it has got since the queue was started. */
  serverErrors: number;
  /** How many of its requests got no answer. */
  losses?: number;
  /** Present until its next attempt. What builds on it waits too. */
  wait?: ReturnType<typeof setTimeout>;
  /** The command's entity id and data as JSON text, in which `mustFollow` searches for ids. Computed on first use. */
  text?: string;
}
