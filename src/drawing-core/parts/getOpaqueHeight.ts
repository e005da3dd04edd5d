/**
 * Returns how many rows of an image are opaque, judged by its first column. Some devices decode the bottom of large
 * images as transparent rows, and such an image is drawn taller to compensate.
 */
export function getOpaqueHeight(image: HTMLImageElement): number {
  const { naturalWidth, naturalHeight } = image;
  const ctx = new OffscreenCanvas(1, naturalHeight).getContext('2d', { willReadFrequently: true })!;
  ctx.drawImage(image, 0, 0, naturalWidth, naturalHeight, 0, 0, naturalWidth, naturalHeight);
  const { data } = ctx.getImageData(0, 0, 1, naturalHeight);
  let low = 0;
  let high = naturalHeight;
  let row = naturalHeight;
  while (row > low) {
    if (data[(row - 1) * 4 + 3]) low = row;
    else high = row;
    row = (high + low) >> 1;
  }
  return row;
}
