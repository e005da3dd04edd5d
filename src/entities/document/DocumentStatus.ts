/** The state of a document's file on the server. */
export const DocumentStatus = { INITIALIZED: 'INITIALIZED', UPLOADED: 'UPLOADED', FAILED: 'FAILED' } as const;

export type DocumentStatus = (typeof DocumentStatus)[keyof typeof DocumentStatus];
