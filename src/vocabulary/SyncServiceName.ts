/** The event feeds of the main and of the platform server. */
export const SyncServiceName = {
  DEFAULT: 'default',
  PLATFORM: 'platform',
} as const;

export type SyncServiceName = (typeof SyncServiceName)[keyof typeof SyncServiceName];
