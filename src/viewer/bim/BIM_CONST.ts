/** The statuses of a building's objects on a plan. */
export const BIM_CONST = { STATUSES: { COMPLETED: 'completed', ACCEPTED: 'accepted' } } as const;

/** The status of an object whose former one was taken back. */
export const NO_STATUS = 'no-status';

/** The type of a room. */
export const SELECTABLE_AREA = 'Selectable Area';
