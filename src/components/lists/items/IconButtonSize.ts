/** In pixels. */
export enum IconButtonSize {
  ExtraSmall = 24,
  Small = 32,
  Medium = 40,
  Large = 48,
}
