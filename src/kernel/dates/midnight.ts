/**
 * The start of a day some days away from a date, or from now when there is none. Days are counted by the calendar: where
 * clocks change, not every day has 24 hours.
 */
export function midnight(time: number | Date | null | undefined, daysAway: (date: Date) => number = () => 0): number {
  const date = new Date(time || Date.now());
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysAway(date)).getTime();
}
