/**
 * Returns a listener for the `progress` events of a request, which gives it `ms` more after each. The browser counts
 * its `timeout` from the beginning, and would cut off a large answer over a weak signal.
 */
export function extendTimeout(ms: number): (event: Event) => void {
  const startedAt = performance.now();
  return ({ target }) => void ((target as XMLHttpRequest).timeout = performance.now() - startedAt + ms);
}
