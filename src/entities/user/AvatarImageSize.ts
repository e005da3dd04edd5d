/** In pixels. */
export const AvatarImageSize = { Small: 100, Medium: 400 } as const;

export type AvatarImageSize = (typeof AvatarImageSize)[keyof typeof AvatarImageSize];
