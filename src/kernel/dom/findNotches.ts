/** A wheel begins with a turn of about this much or more, a swipe on a trackpad with a smaller one. */
const NOTCH_PX = 40;
const SWIPE_NOTCH_MS = 80;
const BETWEEN_SWIPES_MS = 400;

/** Returns a function that tells which turns of a wheel are notches. Of the dozens of a swipe, only some count. */
export function findNotches(): (turn: Pick<WheelEvent, 'deltaY' | 'timeStamp'>) => boolean {
  let isSwipe = false;
  let countedAt = -Infinity;
  return ({ deltaY, timeStamp }) => {
    const pause = timeStamp - countedAt;
    if (pause > BETWEEN_SWIPES_MS) isSwipe = Math.abs(deltaY) < NOTCH_PX;
    if (!deltaY || (isSwipe && pause < SWIPE_NOTCH_MS)) return false;
    countedAt = timeStamp;
    return true;
  };
}
