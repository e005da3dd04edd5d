const TICK_MS = 4;

/**
 * The longest time for which the page could not have answered its user; up to one tick too much. The former run's lists
 * are left to the garbage collector, as after a change of user. A loop of messages would be more exact, but makes
 * garbage of its own.
 */
export async function longestHalt(work: () => unknown): Promise<number> {
  let last = performance.now();
  let longest = 0;
  const tick = () => {
    longest = Math.max(longest, performance.now() - last);
    last = performance.now();
  };
  const timer = setInterval(tick, TICK_MS);
  await work();
  clearInterval(timer);
  tick();
  return longest;
}
