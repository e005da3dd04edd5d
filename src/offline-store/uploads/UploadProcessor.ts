import type { Uploadable } from '~/kernel/device/files/ObjectToUpload';
import type { UploadCopy, UploadData } from '~/vocabulary/events/UploaderEvents';

/** An upload in the queue. */
export interface UploadItem extends UploadCopy {
  data: UploadData;
}

/** A file on its way to the server. */
export interface Upload {
  /** What is stored of it. */
  readonly item: UploadItem;
  /** What a browser sends, and what a phone has not copied yet. */
  content?: Uploadable;
}

export interface UploadRequestOptions {
  /** How often a transfer of the phone is repeated at once. */
  resend: number;
  /** Milliseconds. A large file gets more. */
  timeout: number;
  onUploadProgress: (progress: { total?: number; loaded: number }) => void;
  /** The upload is to make a further attachment instead of replacing the file of one. */
  makeNew: (data: UploadData & { id: string }) => Promise<void>;
}

/** A request under way. It may fail with a record that has a `code`; when cancelled, with undefined. */
export interface UploadRequest {
  then(onDone: (answer: unknown) => void, onFail: (failure: unknown) => void): unknown;
  cancel(): void;
}

/** Why an upload has left the queue: the server has the file, or nobody wants it there any more. */
export type UploadEnd = 'sent' | 'dropped';

/** Knows how one family of uploads is prepared and sent. */
export interface UploadProcessor {
  /** Moves a content that is text into the item's data, if it may be stored there. */
  checkData(upload: Upload): void;
  /** Makes the upload independent of what the user does next. Rejects with a record that has a `code`. */
  preprocess(upload: Upload): Promise<void>;
  request(upload: Upload, options: UploadRequestOptions): UploadRequest;
  onRemove(upload: Upload, end: UploadEnd): void;
}
