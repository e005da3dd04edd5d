import { basename } from 'node:path';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Short files that run long. On a fresh checkout Vitest knows no durations and guesses them from the size of a file. */
const LONG_FOR_THEIR_SIZE = ['accessibility.test.ts', 'twoUsers.test.ts'];

const isLong = ({ moduleId }: TestSpecification) => Number(LONG_FOR_THEIR_SIZE.includes(basename(moduleId)));

/** A long file that starts last runs on alone while the other workers are idle. */
export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    return (await super.sort(files)).toSorted((one, other) => isLong(other) - isLong(one));
  }
}
