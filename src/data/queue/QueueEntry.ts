import type { CommandDto } from './CommandDto';

/** A command of the present run. */
export interface QueueEntry {
  command: CommandDto;
  /** How often the server has failed at it in this run. */
  serverErrors: number;
  /** Its next try is due later. */
  isWaiting: boolean;
  /** All that it says, made when first asked for. */
  text?: string;
}
