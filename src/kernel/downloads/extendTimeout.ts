/**
 * Returns a listener for the `progress` events of a request that has just begun. It gives the request `ms` more after each of them: the browser
 * counts its `timeout` from the beginning, and would cut off every large answer over a weak signal.
 */
export function extendTimeout(ms: number): (event: Event) => void {
  const startedAt = performance.now();
  return ({ target }) => void ((target as XMLHttpRequest).timeout = performance.now() - startedAt + ms);
}
