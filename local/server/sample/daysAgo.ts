/** The sample counts its days back from today, or it would soon look old. The hour is that of UTC. */
export const daysAgo = (days: number, hour: number): number => new Date().setUTCHours(hour - 24 * days, 0, 0, 0);
