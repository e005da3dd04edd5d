import type { AnyEvent, PayloadOf } from '~/vocabulary/eventTable';
import { debounce } from '../values/debounce';
import { CommonLogger } from './CommonLogger';
import { onEvents } from './onEvents';
import type { Release } from './Release';

/** An event, or the result of `onlyIf`. */
export type FollowedEvent = AnyEvent | ((onChange: () => void) => Release);

export interface ReloadTiming {
  /** The pause after the last event. */
  delayMs?: number;
  /** The latest start after the first event of a stream that never pauses. */
  longestWaitMs?: number;
}

const DELAY_MS = 200;
/** Well over a second, so that a burst of one second is still one reload. */
const LONGEST_WAIT_MS = 2000;

/** For `followEvents`: counts an event only if its payload passes the test. */
export const onlyIf =
  <Event extends AnyEvent>(
    events: Event | readonly Event[],
    test: (payload: PayloadOf<NoInfer<Event>>) => boolean,
  ): FollowedEvent =>
  (onChange) =>
    onEvents(events, (payload) => test(payload) && onChange());

/**
 * Calls `reload` once for each burst of events, until released. If `reload` returns a promise, reloads never overlap:
 * events that arrive meanwhile bring one more after it.
 */
export function followEvents(
  events: readonly FollowedEvent[],
  reload: () => unknown,
  { delayMs = DELAY_MS, longestWaitMs = LONGEST_WAIT_MS }: ReloadTiming = {},
): Release {
  let isRunning = false;
  let isDue = false;

  async function run(): Promise<void> {
    isDue = true;
    if (isRunning) return;
    isRunning = true;
    while (isDue) {
      isDue = false;
      try {
        await reload();
      } catch (failure) {
        CommonLogger.error('a reload after an event failed', failure);
      }
    }
    isRunning = false;
  }

  const runSoon = debounce(run, delayMs, longestWaitMs);
  const releases = events.map((event) => (typeof event === 'function' ? event(runSoon) : onEvents(event, runSoon)));
  return () => {
    for (const release of releases) release();
    runSoon.stop();
    isDue = false;
  };
}
