import type { ParsedEvent } from './ParsedEvent';

/** After so many answers, the server evidently does not repeat what has come already. */
const MAX_ANSWERS = 3;

/**
 * A replay of missed events that a phone has asked for. Events that come on their own before it must not count as the last ones seen:
 * an app that is killed then would never ask for the missed ones again.
 *
 * Nothing marks the replay. But it repeats whatever has come since the request, and usually holds several events.
 */
export class MissedEvents {
  /** The server has been asked for a replay, which is on its way. */
  isAsked = false;
  answers = 0;
  private readonly early = new Set<string | undefined>();

  /** Returns whether the message is the replay. */
  take(events: readonly ParsedEvent[]): boolean {
    const isReplay = this.early.size ? events.some(({ id }) => this.early.has(id)) : events.length > 1;
    if (!isReplay) this.addEarly(events);
    return isReplay;
  }

  addEarly(events: readonly ParsedEvent[]): void {
    for (const { id } of events) this.early.add(id);
  }

  /** The events that the screens have not heard of yet. */
  withoutEarly(events: readonly ParsedEvent[]): ParsedEvent[] {
    return events.filter(({ id }) => !this.early.has(id));
  }

  /** Returns false if nothing was missed, or if it is of no use to ask again. */
  mustAskAgain(): boolean {
    return this.early.size > 0 && this.answers < MAX_ANSWERS;
  }

  get lastId(): string | undefined {
    return [...this.early].at(-1);
  }
}
