import { DefaultReporter, type TestModule, type TestSpecification } from 'vitest/node';

/** More than the longest that a single test may take. */
const LONGEST_SILENCE_MS = 600_000;

/** After the last test, only the browser's pages are left to be closed. */
const LONGEST_END_MS = 60_000;

const nameOf = ({ project, moduleId }: TestModule | TestSpecification) => `${moduleId} (${project.name})`;

/**
 * Ends a run with one plain line that any build server can read. It also ends one in which nothing moves any more: a
 * browser's page that hangs between or after its tests has no time limit of its own.
 */
export class TestReporter extends DefaultReporter {
  readonly #unfinished = new Set<string>();
  #timer?: NodeJS.Timeout;

  override onTestRunStart(files: readonly TestSpecification[]): void {
    super.onTestRunStart(files);
    for (const file of files) this.#unfinished.add(nameOf(file));
    this.#notice();
  }

  override onTestCaseResult(...result: Parameters<DefaultReporter['onTestCaseResult']>): void {
    super.onTestCaseResult(...result);
    this.#notice();
  }

  override onTestModuleEnd(file: TestModule): void {
    super.onTestModuleEnd(file);
    this.#unfinished.delete(nameOf(file));
    this.#notice();
  }

  override onTestRunEnd(...end: Parameters<DefaultReporter['onTestRunEnd']>): void {
    clearTimeout(this.#timer);
    super.onTestRunEnd(...end);
    const [files, errors] = end;
    const tests = files.flatMap((file) => [...file.children.allTests()]);
    const count = (state: string) => tests.filter((test) => test.result().state === state).length;
    const broken = files.filter((file) => file.errors().length).length + errors.length;
    console.log(`\n${count('passed')} passed, ${count('failed') + broken} failed`);
  }

  #notice(): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.#end(), this.#unfinished.size ? LONGEST_SILENCE_MS : LONGEST_END_MS);
  }

  #end(): void {
    const { state } = this.ctx;
    const files = state.getTestModules();
    const failed =
      this.#unfinished.size > 0 || state.getUnhandledErrors().length > 0 || files.some((file) => !file.ok());
    this.onTestRunEnd(
      files,
      state.getUnhandledErrors() as Parameters<DefaultReporter['onTestRunEnd']>[1],
      failed ? 'failed' : 'passed',
    );
    console.error(`The tests stood still. Unfinished files: ${[...this.#unfinished].join(', ') || 'none'}`);
    process.exit(failed ? 1 : 0);
  }
}
