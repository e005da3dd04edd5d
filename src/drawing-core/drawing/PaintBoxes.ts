import type { BasePartClass } from '../parts/BasePartClass';
import type { Box } from '../parts/Box';

/** Where the figures of a sheet paint. A plain run over the numbers finds them sooner than a tree would, in order. */
export class PaintBoxes {
  private readonly edges: Float64Array;

  constructor(private readonly parts: readonly BasePartClass[]) {
    this.edges = new Float64Array(parts.length * 4);
    for (const [index, part] of parts.entries()) {
      const { minx, miny, maxx, maxy } = part.getPaintBox();
      this.edges.set([minx, miny, maxx, maxy], index * 4);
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
