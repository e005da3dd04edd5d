/** In pixels. */
export enum SvgIconSize {
  EXTRA_SMALL = 12,
  SMALL = 16,
  MEDIUM = 20,
  LARGE = 24,
}
