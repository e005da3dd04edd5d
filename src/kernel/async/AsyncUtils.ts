type Next = () => void;
type Callback = (error?: unknown, ...results: unknown[]) => void;

/** Runs callback-style steps one after the other. */
export const AsyncUtils = {
  /** Moves on to the next item when `step` calls `next`, synchronously or later. */
  forEach<T>(list: readonly T[], step: (next: Next, item: T) => void, done?: () => void): void {
    let index = 0;
    let isAsked = false;
    let isRunning = false;

    // A loop instead of recursion: a long list of synchronous steps would overflow the stack.
    function next(): void {
      isAsked = true;
      if (isRunning) return;
      isRunning = true;
      try {
        while (isAsked) {
          isAsked = false;
          if (index < list.length) step(next, list[index++]!);
          else done?.();
        }
      } finally {
        isRunning = false;
      }
    }
    next();
  },

  /** Passes the results of each step to the next. Calls `done` at the first error, or after the last step. */
  waterfall(steps: readonly ((...args: never[]) => void)[], done: (error?: unknown) => void): void {
    let results: unknown[] = [];
    AsyncUtils.forEach(
      steps,
      (next, step) => {
        const callback: Callback = (error, ...values) => {
          if (error) return done(error);
          results = values;
          next();
        };
        step(...([...results, callback] as never[]));
      },
      done,
    );
  },
};
