const nothing = () => {};

/** Simulates a killed app: nothing is sent until the page is reloaded. The phone itself stores nothing more. */
export function haltPage(): void {
  XMLHttpRequest.prototype.send = nothing;
  WebSocket.prototype.send = nothing;
  globalThis.fetch = () => new Promise(nothing);
}
