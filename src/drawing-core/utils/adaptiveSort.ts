/** Numbers in rising order. The browser's sort is stable, and merges the runs that it finds. */
export const adaptiveSort = (list: number[], isInPlace = true): number[] =>
  (isInPlace ? list : [...list]).sort((a, b) => a - b);
