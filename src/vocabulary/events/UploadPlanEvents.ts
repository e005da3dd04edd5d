import { eventTable } from '../eventTable';

/** A file on its way to become a plan. Each event carries the entry of its upload. */
export const UploadPlanEvents = eventTable('upload-plan', ['onStart', 'onProgress', 'onDone', 'onFail']);
