/** Spacing steps, px. */
export enum IndentSize {
  ExtraSmall = 8,
  Small = 16,
  Medium = 24,
  Large = 32,
}
