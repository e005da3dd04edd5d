import type { HostHandlers } from './CafmHost';

type Handler = (this: HostHandlers, ...values: unknown[]) => void;

/**
 * Calls the target's handlers after those that are set. They are looked up at each event, so a host may set them later.
 * Returns a function that ends this.
 */
export function passEventsOn(events: HostHandlers, target: object): () => void {
  const handlers = events as unknown as Record<string, Handler>;
  let current: object | undefined = target;
  const added = Object.entries(handlers).map(([name, before]) => {
    const handler: Handler = function (...values) {
      before.apply(events, values);
      const own: unknown = current && Reflect.get(current, name);
      if (typeof own === 'function') Reflect.apply(own, events, values);
    };
    handlers[name] = handler;
    return { name, before, handler };
  });
  return () => {
    current = undefined;
    for (const { name, before, handler } of added) if (handlers[name] === handler) handlers[name] = before;
  };
}
