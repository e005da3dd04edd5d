/** Heights of chips, px. */
export enum ChipSize {
  ExtraSmall = 32,
  Small = 40,
  Medium = 48,
  Large = 56,
}
