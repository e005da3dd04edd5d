import type { Uploadable } from '../device/files/ObjectToUpload';
import type { UploadData } from '~/vocabulary/events/UploaderEvents';
import { port } from './port';

export interface NewUpload {
  /** The name of the processor that prepares and sends it. */
  processor: string;
  /** The entity that it belongs to; empty for a document. */
  entryId: string;
  data: Omit<UploadData, 'object'> & { object: Uploadable };
  /** The id of the attachment that the server will make. Missing when the file of an existing one is replaced. */
  attachId?: string;
  /** Adds the place before the file is sent: that of a picked picture, else the device's. */
  locate?: boolean;
}

/** Puts a file into the queue, which keeps it until the server has it. First raises `UploaderEvents.onAdded`. */
export const addUpload = port((_upload: NewUpload): void => {
  throw new Error('the upload queue is not installed');
});
