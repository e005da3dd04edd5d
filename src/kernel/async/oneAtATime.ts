/**
 * Wraps an operation so that its runs never overlap: calls during a run bring one more run after it, and resolve with
 * that. `run` must not reject.
 */
export function oneAtATime(run: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | undefined;
  let isDue = false;

  async function runWhileDue(): Promise<void> {
    while (isDue) {
      isDue = false;
      await run();
    }
    running = undefined;
  }

  return () => {
    isDue = true;
    return (running ??= runWhileDue());
  };
}
