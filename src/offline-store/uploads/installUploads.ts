import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import { platform } from '~/kernel/base/platform';
import { app } from '~/kernel/start/app';
import { phoneLists } from '../storage/phoneLists';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { AttachCacherStatus } from './AttachCacherStatus';
import { CacheAttachmentMover } from './CacheAttachmentMover';
import { CacheAttachments } from './CacheAttachments';
import { DocumentAttachmentUploader } from './DocumentAttachmentUploader';
import { TaskFileAttachmentUploader } from './TaskFileAttachmentUploader';
import { UploadCopies } from './UploadCopies';
import { Uploader } from './Uploader';
import { UploaderHousekeeping } from './UploaderHousekeeping';
import { UploadFailureNotice } from './UploadFailureNotice';

/** The processors come first: the stored uploads are prepared as soon as they have been read. */
export function installUploads(): void {
  for (const folder of [UploadCopies, CacheAttachments]) folder.install();
  for (const processor of [TaskFileAttachmentUploader, DocumentAttachmentUploader]) processor.install();
  UploadFailureNotice.install();
  AttachCacherStatus.install();
  Uploader.install(platform.isNative ? phoneLists.uploads : undefined, app.wait('stored uploads'));
  askBeforeLeaving(hasUnsentUploads);
  // Before the housekeeping, which takes items out of the queue.
  CacheAttachmentMover.install();
  UploaderHousekeeping.install();
}
