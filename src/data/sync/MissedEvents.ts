import type { ParsedEvent } from './ParsedEvent';

/** After so many answers, the server evidently does not repeat what has come already. */
const MAX_ANSWERS = 3;

/**
 * The events after the last one that was noted, while some of them are missing, and the replay of them that a phone
 * asks the server for. Events that come on their own before the replay must not count as the last ones seen: an app
 * that is killed then would never ask for the missed ones again.
 *
 * Nothing marks the replay. But it repeats whatever has come since the request, and usually holds several events.
 */
export class MissedEvents {
  /** The server has been asked for a replay, which is on its way. */
  isAsked = false;
  /** How often the server has promised a replay on the present socket. */
  answers = 0;
  /**
   * Several events came as the first message. They are probably the replay, but colleagues may also have made them just
   * now.
   */
  private isProbablyThere = false;
  /** What the screens have heard, in that order. */
  private readonly early = new Set<string | undefined>();
  /** Those of them that the phone's copy could not take. */
  private readonly unstored = new Set<string | undefined>();

  ask(): void {
    this.isAsked = true;
    this.isProbablyThere = false;
  }

  /** Returns whether the message is certainly the replay. */
  take(events: readonly ParsedEvent[]): boolean {
    const isRepeated = events.some(({ id }) => this.early.has(id));
    // A server may also send a single event twice, while the replay is still on its way.
    const isReplay = isRepeated && events.length > 1;
    this.isProbablyThere ||= isRepeated || (!this.early.size && events.length > 1);
    if (!isReplay) this.addEarly(events);
    return isReplay;
  }

  addEarly(events: readonly ParsedEvent[]): void {
    for (const { id } of events) {
      this.early.delete(id);
      this.early.add(id);
    }
  }

  addUnstored(events: readonly ParsedEvent[]): void {
    this.addEarly(events);
    for (const { id } of events) this.unstored.add(id);
  }

  /**
   * A message, such as the replay, without its beginning that the screens have heard already. What follows a missed
   * event is announced again, or the older value of the missed one would stay. So is what the copy has taken only now:
   * the screens may have read the copy before.
   */
  withoutHeard(message: readonly ParsedEvent[], isStored: boolean): readonly ParsedEvent[] {
    const ids = new Set(message.map(({ id }) => id));
    const heard = [...this.early].filter((id) => ids.has(id) && !(isStored && this.unstored.has(id)));
    const first = message.findIndex(({ id }, at) => id !== heard[at]);
    return first < 0 ? [] : message.slice(first);
  }

  /** Returns false if nothing was missed, or if it is of no use to ask again. */
  mustAskAgain(): boolean {
    return this.early.size > 0 && !this.isProbablyThere && this.answers < MAX_ANSWERS;
  }

  get lastId(): string | undefined {
    return [...this.early].at(-1);
  }
}
