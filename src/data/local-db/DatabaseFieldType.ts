/** What a column of the phone's database holds: values, a list, or a link to a row of another table. */
export const DatabaseFieldType = { FIELD: 'FIELD', LIST: 'LIST', LINK: 'LINK' } as const;

export type DatabaseFieldType = (typeof DatabaseFieldType)[keyof typeof DatabaseFieldType];
