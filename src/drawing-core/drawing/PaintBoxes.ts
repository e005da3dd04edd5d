import type { BasePartClass } from '../parts/BasePartClass';
import type { Box } from '../parts/Box';

/** The paint boxes of a sheet's figures. A linear scan is faster than a tree here, and keeps the drawing order. */
export class PaintBoxes {
  private readonly edges: Float64Array;

  /** Takes over the boxes that are known from before, which is faster, except those of figures that have changed. */
  constructor(
    private readonly parts: readonly BasePartClass[],
    known?: PaintBoxes,
    changed: ReadonlySet<BasePartClass | undefined> = new Set(),
  ) {
    const edges = (this.edges = new Float64Array(parts.length * 4));
    let edge = 0;
    let old = 0;
    for (const part of parts) {
      while (known && changed.has(known.parts[old])) old++;
      if (known?.parts[old] === part) {
        for (let from = 4 * old++, end = from + 4; from < end; from++) edges[edge++] = known.edges[from]!;
        continue;
      }
      const { minx, miny, maxx, maxy } = part.getPaintBox();
      edges[edge++] = minx;
      edges[edge++] = miny;
      edges[edge++] = maxx;
      edges[edge++] = maxy;
    }
  }

  /** The figures that paint in a box, in their order. */
  find(box: Pick<Box, 'minx' | 'miny' | 'maxx' | 'maxy'>): BasePartClass[] {
    const { minx, miny, maxx, maxy } = box;
    const { edges, parts } = this;
    const found: BasePartClass[] = [];
    for (let index = 0, edge = 0; index < parts.length; index++, edge += 4) {
      if (edges[edge]! > maxx || edges[edge + 1]! > maxy || edges[edge + 2]! < minx || edges[edge + 3]! < miny)
        continue;
      found.push(parts[index]!);
    }
    return found;
  }
}
