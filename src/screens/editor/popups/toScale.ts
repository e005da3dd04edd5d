/** A sheet's scale is a positive number. Anything else would make every measured length useless. */
export function toScale(value: unknown): number {
  const scale = Math.abs(Number(value));
  return Number.isFinite(scale) && scale > 0 ? scale : 1;
}
