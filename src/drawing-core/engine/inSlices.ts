import { SlicedWork } from './SlicedWork';

/** Does long work in slices and gives what it returns. */
export const inSlices = <Result>(work: Generator<unknown, Result>): Promise<Result> =>
  new Promise((resolve, reject) => {
    function* guarded() {
      try {
        resolve(yield* work);
      } catch (failure) {
        reject(failure as Error);
      }
    }
    new SlicedWork().start(guarded());
  });
