/** Truncates to two decimals, the precision of the zoom. */
export function floorTo2(value: number): number {
  return Math.floor(Number((value * 100).toPrecision(14))) / 100;
}
