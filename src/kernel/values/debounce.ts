const USUAL_DELAY_MS = 200;

export interface Debounced<This, Args extends unknown[]> {
  (this: This, ...args: Args): void;
  /** Cancels a pending run. */
  stop(): void;
  /** Set to true to make the next call run at once. That call resets it. */
  immediately: boolean;
}

/**
 * Joins a burst of calls into one run, `delayMs` after the last call and with its arguments and `this`. If
 * `longestWaitMs` exceeds the delay, the run comes at most that long after the burst's first call.
 */
export function debounce<This, Args extends unknown[]>(
  fn: (this: This, ...args: Args) => unknown,
  delayMs?: number,
  longestWaitMs = 0,
): Debounced<This, Args> {
  const delay = delayMs || USUAL_DELAY_MS;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let latestAt: number | undefined;

  function stop(): void {
    clearTimeout(timer);
    timer = latestAt = undefined;
  }

  function debounced(this: This, ...args: Args): void {
    const run = () => {
      stop();
      fn.apply(this, args);
    };
    if (debounced.immediately) {
      debounced.immediately = false;
      return run();
    }
    const now = performance.now();
    latestAt ??= longestWaitMs > delay ? now + longestWaitMs : Infinity;
    clearTimeout(timer);
    timer = setTimeout(run, Math.min(delay, latestAt - now));
  }
  debounced.stop = stop;
  debounced.immediately = false;
  return debounced;
}
