import { expect, test } from 'vitest';
import { AttachmentUtils, DEFAULT_ATTACHMENT_SIZE, MAX_ATTACHES_SIZE } from './AttachmentUtils';

test.each([
  ['exactly the limit', [{ fileSize: MAX_ATTACHES_SIZE }], true],
  ['one byte more', [{ fileSize: MAX_ATTACHES_SIZE }, { fileSize: 1 }], false],
  ['an empty file beside the limit', [{ fileSize: MAX_ATTACHES_SIZE }, { fileSize: 0 }], true],
  ['files of unknown size', Array.from({ length: MAX_ATTACHES_SIZE / DEFAULT_ATTACHMENT_SIZE + 1 }, () => ({})), false],
])('%s may be downloaded together: %o', (_, files, isAllowed) => {
  expect(AttachmentUtils.checkDownloadFileSize(files)).toBe(isAllowed);
});
