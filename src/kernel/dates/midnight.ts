/**
 * Returns the start of the day that is `daysAway` from `time`, or from now. Counts calendar days: with daylight saving,
 * not every day has 24 hours.
 */
export function midnight(time: number | Date | null | undefined, daysAway: (date: Date) => number = () => 0): number {
  const date = new Date(time || Date.now());
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysAway(date)).getTime();
}
