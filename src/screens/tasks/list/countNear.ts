const MOST_STEPS = 3;

/**
 * Counts a list that had `last` items a moment ago, by asking whether there is one at an offset. Returns undefined if the
 * number has changed too much to be found that way.
 */
export async function countNear(
  last: number,
  hasItemAt: (offset: number) => Promise<boolean>,
): Promise<number | undefined> {
  const [hasLast, hasMore] = await Promise.all([last > 0 ? hasItemAt(last - 1) : true, hasItemAt(last)]);
  if (hasLast && !hasMore) return last;
  const direction = hasMore ? 1 : -1;
  for (let step = 1; step <= MOST_STEPS; step++) {
    const count = last + step * direction;
    // Upwards the first gap ends the list, downwards the first item.
    const isEnd = hasMore ? !(await hasItemAt(count)) : count === 0 || (await hasItemAt(count - 1));
    if (isEnd) return count;
  }
  return undefined;
}
