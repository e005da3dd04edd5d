type Next = () => void;
type Callback = (error?: unknown, ...results: unknown[]) => void;

/** Steps that report their end by a callback, one after the other. */
export const AsyncUtils = {
  /** Takes the next item when a step calls `next`, at once or later. */
  forEach<T>(list: readonly T[], step: (next: Next, item: T) => void, done?: () => void): void {
    let index = 0;
    let isAsked = false;
    let isRunning = false;

    // A loop in place of recursion: a long list of steps that end at once would overflow the stack.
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

  /** Hands the results of each step to the next one; the first error, or the end, goes to `done`. */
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
