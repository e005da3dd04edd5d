import { expect, onTestFinished, test } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { announceUploads } from './announceUploads';
import { PlanUploads } from './PlanUploads';

test.each([
  ['have arrived', [true, true], ['Uploaded to "Documents"']],
  ['have arrived in part', [false, true], ['Uploaded to "Documents": 1 of 2']],
  ['have failed', [false, false], []],
])('files that %s are told of once', (_, outcomes, expected) => {
  speakInTests('en');
  const notices: string[] = [];
  onTestFinished(notify.fill((_variant, text) => void notices.push(text)));
  const files = outcomes.map((_outcome, index) => new File([], `${index}.pdf`));
  const other = new File([], 'from another page.pdf');
  for (const file of [other, ...files]) PlanUploads.add('p', file);
  announceUploads(files);
  PlanUploads.end(PlanUploads.ofFile(other)!, true);
  for (const [index, file] of files.entries()) PlanUploads.end(PlanUploads.ofFile(file)!, outcomes[index]!);
  expect(notices).toEqual(['Uploading to "Documents"', ...expected]);
});
