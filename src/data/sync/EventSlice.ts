import type { ParsedEvent } from './ParsedEvent';

/**
 * Some of the events of a message. They are parsed when their turn comes: after hours without a connection there are
 * tens of thousands.
 */
export type EventSlice = () => readonly ParsedEvent[];

/** A few milliseconds of work on a phone. */
const EVENTS_PER_SLICE = 200;

export function cutIntoSlices<Event>(
  events: readonly Event[],
  parse: (some: readonly Event[]) => readonly ParsedEvent[],
): EventSlice[] {
  const count = Math.ceil(events.length / EVENTS_PER_SLICE);
  return Array.from({ length: count }, (_, index) => () => {
    const from = index * EVENTS_PER_SLICE;
    return parse(events.slice(from, from + EVENTS_PER_SLICE));
  });
}
