const DAY_MS = 86_400_000;

let leadMs = 0;

/** Whoever travels, or whose old phone doesn't know a new time zone, may set the clock by hand, and it runs an hour ahead. */
export const ServerClock = {
  /** `time` comes with an answer. A difference of days is no wrong clock, but another kind of number. */
  onAnswer(time: number): void {
    const lead = Date.now() - time;
    leadMs = lead > 0 && lead < DAY_MS ? lead : 0;
  },

  /** By the server's clock, unless the device's one is behind: what is entered there counts as older, and its user is told of that. */
  correct: (date: number): number => date - leadMs,
};
