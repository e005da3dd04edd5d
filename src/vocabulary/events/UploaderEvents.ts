import { busEvent, eventTable } from '../eventTable';
import type { UploadType } from '../UploadType';

/** What a processor knows of an upload. An upload that outlives a restart is stored in this form. */
export interface UploadData {
  type: UploadType;
  /** An address on the phone, a web address, or a picture as base64 text. Files and canvases are kept apart. */
  object?: string;
  /** The name under which the server keeps the file. */
  originalName?: string;
  /** The id of the attachment that is made, or whose file is replaced. */
  id?: string;
  /** `id` once more, if the file of an attachment is replaced. */
  attachId?: string;
  parentId?: string;
  parentType?: string;
  latitude?: number | null;
  longitude?: number | null;
  /** Further fields of the request. */
  additionalData?: Readonly<Record<string, unknown>>;
  /** For a new document, the post that shows it in a feed. */
  post?: { id: string; feedId: string };
  /** The name of the copy on the phone, without an extension. */
  newFileName?: string;
  /** The path of that copy, once it is complete. */
  uploadPhotoPath?: string;
  mimeType?: string;
  /** The address of the file that a picture replaces. */
  formerAddress?: string;
  /** The address of the user's former marks, over which he has drawn these. */
  ownAddress?: string;
  /** The place and author that a new attachment will have. */
  ancestry?: string;
  owner?: string | null;
}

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
  /** The server has decided against the file. A phone sends it again after the next start. */
  isRefused?: boolean;
  /** Bytes. */
  progressTotal: number;
  progressDone: number;
  data: Readonly<UploadData>;
  /** The attachment that the server will make. Missing when the file of an existing one is replaced. */
  attachId?: string;
}

export const UploaderEvents = eventTable('uploader', {
  onAdded: busEvent<[upload: UploadCopy]>(),
  onPreprocessDone: busEvent<[upload: UploadCopy]>(),
  onUploadStart: busEvent<[upload: UploadCopy]>(),
  onProgress: busEvent<[upload: UploadCopy]>(),
  /** `data` is the server's answer. */
  onDoneUpload: busEvent<[outcome: { item: UploadCopy; data: unknown }]>(),
  /** `data` is the failure: a record with a `code`, or undefined when the request was cancelled. */
  onFailUpload: busEvent<[outcome: { item: UploadCopy; data: unknown }]>(),
  onRemoved: busEvent<[upload: UploadCopy]>(),
});
