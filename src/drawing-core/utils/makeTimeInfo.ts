import { formatElapsed } from '~/kernel/base/formatElapsed';

export const getTimeInterval = (from: number, to: number): string => formatElapsed(to - from);

/** Describes how long a piece of work and its slices take. */
export function makeTimeInfo(name: string) {
  let [startedAt, markedAt, stoppedAt] = [0, 0, 0];
  return {
    startTimer: () => void (startedAt = markedAt = Date.now()),
    portionTimer: (label: string) => `${label} in ${getTimeInterval(markedAt, (markedAt = Date.now()))}`,
    stopTimer: () => void (stoppedAt = Date.now()),
    getTimerInfo: () => `${name} in ${getTimeInterval(startedAt, stoppedAt)}`,
  };
}
