import { mustFollow, mustStay } from './mustFollow';
import type { QueueEntry } from './QueueEntry';

/**
 * The oldest command that waits neither for its next try nor for an earlier command. One that got no answer comes after
 * the others: perhaps only its server is away, or a firewall cuts off what it holds.
 */
export function findSendable(entries: readonly QueueEntry[]): QueueEntry | undefined {
  const blocked: QueueEntry[] = [];
  const skipped: QueueEntry[] = [];
  let unanswered: QueueEntry | undefined;
  for (const entry of entries) {
    if (entry.isSkipped || skipped.some((earlier) => mustStay(entry, earlier))) {
      skipped.push(entry);
      continue;
    }
    if (!entry.wait && !blocked.some((earlier) => mustFollow(entry, earlier))) {
      if (!entry.losses) return entry;
      if (entry.losses < (unanswered?.losses ?? Infinity)) unanswered = entry;
    }
    blocked.push(entry);
  }
  return unanswered;
}
