import { busEvent, eventTable } from '../eventTable';

/** An upload as it was at the moment of the event. */
export interface UploadCopy {
  id: string;
  /** The entity that the upload belongs to; empty for a document. */
  entryId: string;
  userId: string;
  /** The name of the processor that prepares and sends it. */
  name: string;
  /** Whether its preparation has succeeded. */
  ready: boolean;
  status: 'prepare' | 'await' | 'loading' | 'error' | 'abort' | 'done';
  /** Bytes. */
  progressTotal: number;
  progressDone: number;
  /** The processor's record of the upload. */
  data: Readonly<Record<string, unknown>>;
  attachId?: string;
}

/** The upload queue. */
export const UploaderEvents = eventTable('uploader', {
  onAdded: busEvent<[upload: UploadCopy]>(),
  onPreprocessDone: busEvent<[upload: UploadCopy]>(),
  onUploadStart: busEvent<[upload: UploadCopy]>(),
  onProgress: busEvent<[upload: UploadCopy]>(),
  /** `data` is the server's answer. */
  onDoneUpload: busEvent<[outcome: { item: UploadCopy; data: unknown }]>(),
  /** `data` is the failure. */
  onFailUpload: busEvent<[outcome: { item: UploadCopy; data: unknown }]>(),
  onRemoved: busEvent<[upload: UploadCopy]>(),
});
