const SECOND_MS = 1000;
const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;

const inUnits = (elapsedMs: number, unitMs: number) => Math.trunc((elapsedMs / unitMs) * 100) / 100;

/** "812 ms", "1.23s", "1.5m", "2h": always rounded down. */
export function formatElapsed(elapsedMs: number): string {
  if (elapsedMs < SECOND_MS) return `${elapsedMs} ms`;
  if (elapsedMs < MINUTE_MS) return `${inUnits(elapsedMs, SECOND_MS)}s`;
  if (elapsedMs < HOUR_MS) return `${inUnits(elapsedMs, MINUTE_MS)}m`;
  return `${inUnits(elapsedMs, HOUR_MS)}h`;
}
