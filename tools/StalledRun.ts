import type { Reporter, TestModule } from 'vitest/node';

/** More than the longest that a single test may take. */
const LONGEST_SILENCE_MS = 600_000;

const nameOf = ({ project, relativeModuleId }: TestModule) => `${relativeModuleId} (${project.name})`;

/**
 * Ends a run in which nothing moves any more, and names the files that it waits for. A browser page that hangs between two tests has no
 * time limit of its own.
 */
export class StalledRun implements Reporter {
  readonly #unfinished = new Set<string>();
  #timer?: NodeJS.Timeout;

  onTestRunStart(): void {
    this.#notice();
  }

  onTestModuleQueued(file: TestModule): void {
    this.#unfinished.add(nameOf(file));
    this.#notice();
  }

  onTestCaseResult(): void {
    this.#notice();
  }

  onTestModuleEnd(file: TestModule): void {
    this.#unfinished.delete(nameOf(file));
    this.#notice();
  }

  onTestRunEnd(): void {
    clearTimeout(this.#timer);
  }

  #notice(): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => {
      console.error(`\nThe tests stand still. Unfinished files: ${[...this.#unfinished].join(', ') || 'none'}`);
      process.exit(1);
    }, LONGEST_SILENCE_MS);
  }
}
