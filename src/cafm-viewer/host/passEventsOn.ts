import type { HostHandlers } from './CafmHost';

type Handler = (...values: unknown[]) => void;

/** A host's handler that throws must not end the load or the gesture in which it was called. */
function call(handler: unknown, events: HostHandlers, values: unknown[]): void {
  try {
    if (typeof handler === 'function') Reflect.apply(handler, events, values);
  } catch (failure) {
    reportError(failure);
  }
}

/**
 * Calls the target's handlers after those that are set. They are looked up at each event, so a host may set them later.
 * Returns a function that ends this.
 */
export function passEventsOn(events: HostHandlers, target: object): () => void {
  const handlers = events as unknown as Record<string, Handler>;
  let current: object | undefined = target;
  const added = Object.entries(handlers).map(([name, before]) => {
    const handler: Handler = (...values) => {
      call(before, events, values);
      call(current && Reflect.get(current, name), events, values);
    };
    handlers[name] = handler;
    return { name, before, handler };
  });
  return () => {
    current = undefined;
    for (const { name, before, handler } of added) if (handlers[name] === handler) handlers[name] = before;
  };
}
