export const FieldAttributes = { INDEXED: 'INDEXED', REQUIRED: 'REQUIRED', PRIMARY_KEY: 'PRIMARY_KEY' } as const;

export type FieldAttributes = (typeof FieldAttributes)[keyof typeof FieldAttributes];
