/** A picture at an eighth of its size, or a smaller one. */
export interface Pixels {
  width: number;
  height: number;
  /** Three bytes a pixel, row by row. */
  pixels: Uint8Array | Uint8ClampedArray;
  /** The size of the picture itself. */
  fullWidth: number;
  fullHeight: number;
}

/** The header of a small file can promise more than the memory holds. */
export const MOST_PIXELS = 120_000_000;
