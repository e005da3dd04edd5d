import { SlicedWork } from './SlicedWork';

/** Runs a generator in slices and resolves with its result. After an abort it stops at the next `yield` and rejects. */
export const inSlices = <Result>(work: Generator<unknown, Result>, signal?: AbortSignal): Promise<Result> =>
  new Promise((resolve, reject) => {
    function* guarded() {
      try {
        for (;;) {
          signal?.throwIfAborted();
          const step = work.next();
          if (step.done) return resolve(step.value);
          yield;
        }
      } catch (failure) {
        reject(failure as Error);
      }
    }
    new SlicedWork().start(guarded());
  });
