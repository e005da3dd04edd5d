/** How far the work on an object of the building has come. */
export const BimObjectStatus = {
  COMPLETED: 'completed',
  ACCEPTED: 'accepted',
  NO_STATUS: 'no-status',
} as const;

export type BimObjectStatus = (typeof BimObjectStatus)[keyof typeof BimObjectStatus];
