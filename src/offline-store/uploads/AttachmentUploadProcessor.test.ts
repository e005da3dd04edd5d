import { expect, onTestFinished, test, vi } from 'vitest';
import type { FileUpload } from '~/kernel/device/files/FileBackend';
import { AttachmentUploadProcessor } from './AttachmentUploadProcessor';
import { UploadCodes } from './UploadCodes';
import type { UploadItem } from './UploadProcessor';

const LIMIT_MS = 300_000;

test('a transfer of the phone that has fallen silent is given up, and one that goes on is not', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let transfer: FileUpload = {};
  const files = { upload: (_url: string, _path: string, options: FileUpload) => void (transfer = options) };
  const processor = new AttachmentUploadProcessor('files', 'https://site/up', { files, isNative: () => true });
  const item = { id: 'u', data: { type: 'nativeUpload', id: 'wall' } } as UploadItem;
  const failed = vi.fn();
  const options = { resend: 3, timeout: LIMIT_MS, onUploadProgress: () => {} };
  processor.request({ item }, options).then(() => {}, failed);

  for (const loaded of [1, 2, 3]) {
    await vi.advanceTimersByTimeAsync(LIMIT_MS - 1);
    transfer.onProgress!(3, loaded);
  }
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(LIMIT_MS);
  expect(failed).toHaveBeenCalledWith({ code: UploadCodes.noAnswer });
  expect(transfer.aborted).toBe(true);
});
