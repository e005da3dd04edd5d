import { formatElapsed } from './formatElapsed';

export interface TimeLogger {
  startTimer(): void;
  /** Ends the current step, and returns its label and duration as text. */
  portionTimer(label: string): string;
  stopTimer(): void;
  getShortDetails(): string;
  /** Whole duration in milliseconds. */
  getNumberTotal(): number;
}

/** Times the steps of one operation. */
export function makeTimeLogger(name: string): TimeLogger {
  let startedAt = performance.now();
  let stepAt = startedAt;
  let stoppedAt: number | undefined;
  let steps: string[] = [];

  const total = () => Math.round((stoppedAt ?? performance.now()) - startedAt);

  return {
    startTimer() {
      startedAt = stepAt = performance.now();
      stoppedAt = undefined;
      steps = [];
    },
    portionTimer(label) {
      const now = performance.now();
      const step = `${label}: ${formatElapsed(Math.round(now - stepAt))}`;
      stepAt = now;
      steps.push(step);
      return step;
    },
    stopTimer() {
      stoppedAt = performance.now();
    },
    getShortDetails: () => `${name} ${formatElapsed(total())} (${steps.join(', ')})`,
    getNumberTotal: total,
  };
}
