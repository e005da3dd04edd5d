import type { BasePartClass } from '../parts/BasePartClass';

const KEPT = 5;

/** Roughly how many bytes a figure's record takes: two for each character of its JSON. */
export const FenpointSizeOf = (part: BasePartClass): number => 2 * JSON.stringify(part.data()).length;

/** For debugging: the last five figures that are each larger than all before them. */
export function FenpointTopFiveHeavy(
  parts: readonly BasePartClass[],
): { size: number; index: number; el: BasePartClass }[] {
  const found: ReturnType<typeof FenpointTopFiveHeavy> = [];
  for (const [index, el] of parts.entries()) {
    const size = FenpointSizeOf(el);
    if (size > (found.at(-1)?.size ?? 0)) found.push({ size, index, el });
  }
  return found.slice(-KEPT);
}
