/** Cuts to two decimals, as the zoom is counted. */
export function floorTo2(value: number): number {
  return Math.floor(Number((value * 100).toPrecision(14))) / 100;
}
