/** What a figure is allowed at the moment. */
export const PartAccess = { ACCESS_DRAW: 'd', ACCESS_EDIT_MODE: 'e', ACCESS_SELECT: 's' } as const;
