/** What a file is. All but the ordinary ones are documents generated from tasks. */
export const AttachmentType = {
  OTHER: 'OTHER',
  REPORT_WORD: 'REPORT_WORD',
  REPORT_EXCEL: 'REPORT_EXCEL',
  REPORT_ACT: 'REPORT_ACT',
} as const;

export type AttachmentType = (typeof AttachmentType)[keyof typeof AttachmentType];
