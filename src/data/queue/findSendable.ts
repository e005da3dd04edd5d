import { mustFollow, mustStay } from './mustFollow';
import type { QueueEntry } from './QueueEntry';

/** After a gap in the connection, the order stays: a server may refuse a comment on an issue that was archived after it. */
const LOSSES_IN_ORDER = 1;

/**
 * The oldest command that waits neither for its next try nor for an earlier command. One that got no answer again and again comes after the
 * others: perhaps only its server is away, or a firewall cuts off what it holds.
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
      const { losses = 0 } = entry;
      if (losses <= LOSSES_IN_ORDER) return entry;
      if (losses < (unanswered?.losses ?? Infinity)) unanswered = entry;
    }
    blocked.push(entry);
  }
  return unanswered;
}
