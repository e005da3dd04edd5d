import { createTrackmanRule } from './createTrackmanRule';

/** Photos and uploads of attachments. */
export const PlanActivityRule = createTrackmanRule('plan-activity', {
  logAttachPhotoStart(): void {
    this.event('attach-photo-start');
  },
  logAttachUploadStart(): void {
    this.event('attach-upload-start');
  },
  logAttachUploadDone(): void {
    this.event('attach-upload-done');
  },
  logAttachUploadFail(error: string): void {
    this.event('attach-upload-fail', error);
  },
});
