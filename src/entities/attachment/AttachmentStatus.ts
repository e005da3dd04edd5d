/** The state of the server's processing of a file. */
export const AttachmentStatus = {
  CREATE: 'CREATE',
  NORMAL: 'NORMAL',
  BROKEN: 'BROKEN',
  /** It is being replaced. */
  RELOAD: 'RELOAD',
  NONE: 'NONE',
} as const;

export type AttachmentStatus = (typeof AttachmentStatus)[keyof typeof AttachmentStatus];
