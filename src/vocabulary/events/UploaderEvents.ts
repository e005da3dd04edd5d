import { eventTable } from '../eventTable';

/**
 * The upload queue. Events carry a copy of the upload, the two outcomes {item, data} with the server's answer or the
 * failure.
 */
export const UploaderEvents = eventTable('uploader', [
  'onAdded',
  'onPreprocessDone',
  'onUploadStart',
  'onProgress',
  'onDoneUpload',
  'onFailUpload',
  'onRemoved',
]);
