import { expect, test } from 'vitest';
import { isSameFile } from './isSameFile';

const photo = (content: string, name = 'image.jpg', lastModified = 1) => new File([content], name, { lastModified });

test.each([
  ['the same photo twice', photo('roof'), true],
  ['another photo with the same name, size and time', photo('wall'), false],
  ['a copy with another name', photo('roof', 'copy.jpg'), false],
  ['a photo of another moment', photo('roof', 'image.jpg', 2), false],
])('%s', async (_, other, isSame) => {
  expect(await isSameFile(photo('roof'), other)).toBe(isSame);
});

test('films that differ only at their ends', async () => {
  const start = 'x'.repeat(4_000_000);
  expect(await isSameFile(photo(`${start}a`), photo(`${start}b`))).toBe(false);
});
