/** In pixels. */
export enum AvatarSize {
  ExtraExtraSmall = 16,
  ExtraSmall = 24,
  Small = 32,
  Medium = 40,
  Large = 56,
}
