/** The states and filter values of MS Project tasks. */
export const MspTaskConst = {
  MSP_STATE: { OPENED: 'opened', COMPLETED: 'completed', OVERDUE: 'overdue' },
  /** How far a change has come: it is on this device, on our server, or in MS Project. */
  SYNC_STATE: { ON_DEVICE: 'onDevice', ON_TARNELL_SERVER: 'onTarnellServer', ON_MSP_SERVER: 'onMspServer' },
  /** Stands for tasks without a project. */
  FILTER: { EMPTY_PROJECT: 'nullProject', EMPTY_PROJECT_TRANSLATE_KEY: 'msproject.mspTasks.filters.nullProject' },
} as const;

export type MspState = (typeof MspTaskConst.MSP_STATE)[keyof typeof MspTaskConst.MSP_STATE];
export type MspSyncState = (typeof MspTaskConst.SYNC_STATE)[keyof typeof MspTaskConst.SYNC_STATE];
