import { nextTask } from './nextTask';

/** Leaves most of a 16 ms frame for rendering, and for garbage collection, which may interrupt a slice. */
const SLICE_MS = 4;

/** For long loops: `await pause()` yields to the browser whenever the work has run for `SLICE_MS`. */
export function makePauses(): () => Promise<void> | undefined {
  let endsAt = performance.now() + SLICE_MS;
  return () => {
    if (performance.now() < endsAt) return undefined;
    return nextTask().then(() => void (endsAt = performance.now() + SLICE_MS));
  };
}
