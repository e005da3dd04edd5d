export const FileItemVariant = { CARD: 'card', LIST_ITEM: 'list-item' } as const;

export type FileItemVariant = (typeof FileItemVariant)[keyof typeof FileItemVariant];
