const DAY_MS = 86_400_000;

let leadMs: number | undefined;

/** Whoever travels, or whose old phone doesn't know a new time zone, may set the clock by hand, and it runs an hour ahead. */
export const ServerClock = {
  /**
   * `time` comes with an answer. The smallest difference counts: a phone that has slept reads an answer late, and a cached one is old. A difference
   * of days means that `time` is something else.
   */
  onAnswer(time: number): void {
    const lead = Date.now() - time;
    if (Math.abs(lead) < DAY_MS) leadMs = Math.min(lead, leadMs ?? lead);
  },

  /** By the server's clock, unless the device's one is behind: what is entered there counts as older, and its user is told of that. */
  correct: (date: number): number => date - Math.max(leadMs ?? 0, 0),

  /** By the server's clock, also if the device's one is behind. */
  toServerDate: (date: number): number => date - (leadMs ?? 0),
};
