import { mustFollow, mustStay } from './mustFollow';
import type { QueueEntry } from './QueueEntry';

/** The oldest command that waits neither for its next try nor for an earlier command. */
export function findSendable(entries: readonly QueueEntry[]): QueueEntry | undefined {
  const blocked: QueueEntry[] = [];
  const skipped: QueueEntry[] = [];
  for (const entry of entries) {
    if (entry.isSkipped || skipped.some((earlier) => mustStay(entry, earlier))) {
      skipped.push(entry);
      continue;
    }
    if (!entry.wait && !blocked.some((earlier) => mustFollow(entry, earlier))) return entry;
    blocked.push(entry);
  }
  return undefined;
}
