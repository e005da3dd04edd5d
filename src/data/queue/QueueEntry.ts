import type { CommandDto } from './CommandDto';

/** A command with what is known of it in memory. */
export interface QueueEntry {
  command: CommandDto;
  /** How many server errors it has got in this run. */
  serverErrors: number;
  /** The timer of its next attempt, while it waits for one. */
  wait?: ReturnType<typeof setTimeout>;
  /** The command's entity id and data as JSON text, in which `mustFollow` searches for ids. Computed on first use. */
  text?: string;
}
