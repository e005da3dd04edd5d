import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { OnlineCheck } from './OnlineCheck';

const PAUSE_MS = 3000;
const AGAIN_MS = 300_000;

/**
 * Calls `retry` when the server has been found to answer, also after a gap that was too short to count as offline, and
 * when a socket is open again, as after a restart of the server. `retry` returns whether there was anything to send.
 * Each lost request brings a check: a request that alone gets no answer must not be repeated at once. A server that was
 * only busy tells nobody that it has time again, so `retry` is also called every five minutes.
 */
export function whenServerAnswers(retry: () => boolean): Release {
  let triedAt = -Infinity;
  function follow(): void {
    // The last try may have been lost in this gap.
    if (!OnlineCheck.isAnswering()) triedAt = -Infinity;
    else if (performance.now() - triedAt >= PAUSE_MS && retry()) triedAt = performance.now();
  }
  const timer = setInterval(follow, AGAIN_MS);
  const stop = onEvents([OnlineCheckEvents.checked, WebsocketEvents.onSocketOpen], follow);
  return () => {
    clearInterval(timer);
    stop();
  };
}
