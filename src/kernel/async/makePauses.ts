/** Leaves most of a frame of 16 ms to drawing, and to the garbage collector, which strikes in the middle of a slice. */
const SLICE_MS = 4;

/** Timers would wait at least 4 ms. */
function nextTask(): Promise<void> {
  const { port1, port2 } = new MessageChannel();
  return new Promise((resolve) => {
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(0);
  });
}

/** For long work in a loop: `await pause()` lets the page answer the user whenever the work has filled a slice. */
export function makePauses(): () => Promise<void> | undefined {
  let endsAt = performance.now() + SLICE_MS;
  return () => {
    if (performance.now() < endsAt) return undefined;
    return nextTask().then(() => void (endsAt = performance.now() + SLICE_MS));
  };
}
