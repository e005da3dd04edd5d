/** One figure beside a baseline that is measured in the same run. */
export interface Bench {
  name: string;
  /** Does the work once: its time counts, unless there is a unit; then the figure is the number that it returns. */
  run: () => unknown;
  /** What one would do or take instead. */
  baseline: { name: string; run: () => unknown };
  unit?: string;
  /** What the figure has to stay under. */
  limit?: number;
  /** How many times the baseline's figure it may be. */
  maxRatio?: number;
}
