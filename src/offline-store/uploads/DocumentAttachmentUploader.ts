import { AttachmentUploadProcessor } from './AttachmentUploadProcessor';

/** Sends the files of new documents. */
export const DocumentAttachmentUploader = new AttachmentUploadProcessor('document-attach');
