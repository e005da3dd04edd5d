import { DocumentUploadProcessor } from './DocumentUploadProcessor';

/** Sends the files of new documents. */
export const DocumentAttachmentUploader = new DocumentUploadProcessor('document-attach');
