import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { OnlineCheck } from './OnlineCheck';

const PAUSE_MS = 3000;

/**
 * Calls `retry` when the server has been found to answer, also after a gap that was too short to count as offline. `retry` returns whether
 * there was anything to send. Each lost request brings a check: a request that alone gets no answer must not be repeated without end.
 */
export function whenServerAnswers(retry: () => boolean): Release {
  let triedAt = -Infinity;
  return onEvents(OnlineCheckEvents.checked, () => {
    if (!OnlineCheck.isAnswering() || performance.now() - triedAt < PAUSE_MS) return;
    if (retry()) triedAt = performance.now();
  });
}
