import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import { isUseOfflineCache } from '../storage/isUseOfflineCache';
import { QueueStorage } from '../storage/QueueStorage';
import { askBeforeLeaving } from './askBeforeLeaving';
import { AttachCacherStatus } from './AttachCacherStatus';
import { CacheAttachmentMover } from './CacheAttachmentMover';
import { CacheAttachments } from './CacheAttachments';
import { DocumentAttachmentUploader } from './DocumentAttachmentUploader';
import { TaskFileAttachmentUploader } from './TaskFileAttachmentUploader';
import { UploadCopies } from './UploadCopies';
import { Uploader } from './Uploader';
import { UploaderHousekeeping } from './UploaderHousekeeping';
import { UploadFailureNotice } from './UploadFailureNotice';
import type { UploadItem } from './UploadProcessor';

const STORED_CHANGES = 10;

/** The processors come first: the stored uploads are prepared as soon as they have been read. */
export function installUploads(): void {
  for (const folder of [UploadCopies, CacheAttachments]) folder.install();
  for (const processor of [TaskFileAttachmentUploader, DocumentAttachmentUploader]) processor.install();
  UploadFailureNotice.install();
  AttachCacherStatus.install();
  Uploader.install(
    isUseOfflineCache()
      ? (onStarted) => new QueueStorage<UploadItem>('uploader', { max: STORED_CHANGES, autoStart: true, onStarted })
      : undefined,
  );
  askBeforeLeaving(hasUnsentUploads);
  // Before the housekeeping, which takes items out of the queue.
  CacheAttachmentMover.install();
  UploaderHousekeeping.install();
}
