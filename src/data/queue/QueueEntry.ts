import type { CommandDto } from './CommandDto';

/** A command with what is known of it in memory. */
export interface QueueEntry {
  command: CommandDto;
  /** How often the server has failed at it in this run. */
  serverErrors: number;
  /** Runs until its next try. */
  wait?: ReturnType<typeof setTimeout>;
  /** All that it says, made when first asked for. */
  text?: string;
}
