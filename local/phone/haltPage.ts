const nothing = () => {};

/** Ends what the page can do, as if the app had been killed: nothing is stored or sent any more until the reload. */
export function haltPage(): void {
  for (const name of ['setItem', 'removeItem', 'clear'] as const) {
    const change = Storage.prototype[name] as (...args: unknown[]) => void;
    // The session's store stays open, to prepare the next start.
    Storage.prototype[name] = function (this: Storage, ...args: unknown[]) {
      if (this === sessionStorage) change.apply(this, args);
    };
  }
  XMLHttpRequest.prototype.send = nothing;
  WebSocket.prototype.send = nothing;
  globalThis.fetch = () => new Promise(nothing);
}
