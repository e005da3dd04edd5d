import { AttachmentType } from '~/vocabulary/AttachmentType';

/** The documents that are generated from tasks. */
export const ATTACHMENT_REPORT_TYPES: readonly AttachmentType[] = Object.values(AttachmentType).filter(
  (type) => type !== AttachmentType.OTHER,
);
