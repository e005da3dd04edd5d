const nothing = () => {};

/** Simulates a killed app: nothing is stored or sent until the page is reloaded. */
export function haltPage(): void {
  for (const name of ['setItem', 'removeItem', 'clear'] as const) {
    const change = Storage.prototype[name] as (...args: unknown[]) => void;
    // `sessionStorage` stays writable: tests put the settings for the next start there.
    Storage.prototype[name] = function (this: Storage, ...args: unknown[]) {
      if (this === sessionStorage) change.apply(this, args);
    };
  }
  XMLHttpRequest.prototype.send = nothing;
  WebSocket.prototype.send = nothing;
  globalThis.fetch = () => new Promise(nothing);
}
