import type { Uploadable } from '../device/ObjectToUpload';
import type { UploadType } from '~/vocabulary/UploadType';
import { notify } from './notify';
import { port } from './port';

export interface NewUpload {
  /** The name of the processor that prepares and sends it. */
  processor: string;
  /** The entity that it belongs to; empty for a document. */
  entryId: string;
  data: { type: UploadType; object: Uploadable; originalName?: string; [field: string]: unknown };
  /** The id of the resulting attachment. The queue shows the attachment once the file is ready to be sent. */
  attachId?: string;
}

/** Puts a file into the queue, which keeps it until the server has it. */
export const addUpload = port((_upload: NewUpload): void => notify('error', 'attachments.noUpload'));
