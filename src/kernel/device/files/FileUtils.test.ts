import { expect, test } from 'vitest';
import { FileUtils } from './FileUtils';

test.each([
  ['Plan.PDF', 'pdf', 'Plan.PDF', 'Plan.PDF'],
  ['plans/archive.tar.gz ', 'gz', 'archive.tar.gz ', 'plans/archive.tar.gz%20'],
  ['.nomedia', '', '.nomedia', '.nomedia'],
  ['a.b/50% ä', '', '50% ä', 'a.b/50%25%20%C3%A4'],
  ['noPoint', '', 'noPoint', 'noPoint'],
  ['folder/', '', '', 'folder'],
  ['broken/\ud800', '', '\ud800', 'broken/\ud800'],
  ['', '', '', ''],
])('the extension, name and address of "%s"', (path, extension, name, encoded) => {
  expect(FileUtils.getExtension(path)).toBe(extension);
  expect(FileUtils.getFileName(path)).toBe(name);
  expect(FileUtils.getEncodedPath(path)).toBe(encoded);
});
