import type { ShapePoints } from '~/drawing-core/annotations/AnnotationShape';
import type { HoverMeaHelper } from '~/drawing-core/measure/HoverMeaHelper';

export type DrawLabels = (
  labels: HoverMeaHelper,
  ctx: CanvasRenderingContext2D,
  points: ShapePoints,
  kof?: number,
) => void;

/** The labels of the measuring figures, used both while they are being drawn and afterwards. */
export const measureLabels = {
  line: (labels, ctx, [start, end], kof) => labels.drawLineMeasure(ctx, start, end, kof),

  /** The side lengths go outside, above and to the left; the area goes inside. */
  box: (labels, ctx, [a, b], kof) => {
    const corner = { x: Math.min(a.x, b.x), y: Math.min(a.y, b.y) };
    const right = { x: Math.max(a.x, b.x), y: corner.y };
    const below = { x: corner.x, y: Math.max(a.y, b.y) };
    labels.drawLineMeasure(ctx, corner, right, kof);
    labels.drawLineMeasure(ctx, below, corner, kof);
    labels.drawSquareMeasure(ctx, a, b, (b.x - a.x) * (b.y - a.y), kof);
  },
} satisfies Record<string, DrawLabels>;
