export const SyncProgressStatus = {
  WAIT: 'WAIT',
  PROCESSING: 'PROCESSING',
  DONE: 'DONE',
  /** The connection was lost before everything was there. */
  FAIL: 'FAIL',
} as const;

export type SyncProgressStatus = (typeof SyncProgressStatus)[keyof typeof SyncProgressStatus];
