export const COMMON_COLOR = { BLACK: '#000000', WHITE: '#ffffff' } as const;
