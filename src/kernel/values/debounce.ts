const USUAL_DELAY_MS = 200;

export interface Debounced<This, Args extends unknown[]> {
  (this: This, ...args: Args): void;
  /** Drops a pending run. */
  stop(): void;
  /** Lets the next call run at once; the call takes the flag back. */
  immediately: boolean;
}

/**
 * Joins a burst of calls into one run, `delayMs` after the last call and with its arguments and receiver. A longest wait
 * above the delay makes an endless burst run that long after its first call.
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
