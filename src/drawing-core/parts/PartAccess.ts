/** The names of a figure's flags for `setAccess`. */
export const PartAccess = { ACCESS_DRAW: 'd', ACCESS_EDIT_MODE: 'e', ACCESS_SELECT: 's' } as const;
