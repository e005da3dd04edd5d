import { AttachmentUploadProcessor } from './AttachmentUploadProcessor';

/** Sends the files of tasks, and the pictures that replace them. */
export const TaskFileAttachmentUploader = new AttachmentUploadProcessor('task-file-attach');
