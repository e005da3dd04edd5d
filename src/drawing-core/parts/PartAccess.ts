/** What a figure is allowed at the moment. */
export const PartAccess = { draw: 'd', editMode: 'e', select: 's' } as const;
