import { basename } from 'node:path';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Files that run longer than their size tells, which is all that Vitest knows on a fresh checkout. */
const LONG_FOR_THEIR_SIZE = [
  'twoUsers.test.ts',
  'accessibility.test.ts',
  'workingDay.test.ts',
  'anyText.test.ts',
  'walk.test.ts',
  'trial.test.ts',
  'entities.test.ts',
  'manyUploads.test.ts',
  'keyboard.test.ts',
  'dialogs.test.ts',
];

const isLong = ({ moduleId }: TestSpecification) => Number(LONG_FOR_THEIR_SIZE.includes(basename(moduleId)));

/** A long file that starts last runs on alone while the other workers are idle. */
export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    return (await super.sort(files)).toSorted((one, other) => isLong(other) - isLong(one));
  }
}
