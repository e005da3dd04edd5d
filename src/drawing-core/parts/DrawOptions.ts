/** Overrides for one drawing of a figure, as for hover or selection. Missing options fall back to its own look. */
export interface DrawOptions {
  isSelection?: boolean;
  isHover?: boolean;
  isTooltip?: boolean;
  forceFill?: boolean;
  fillStyle?: string;
  strokeStyle?: string;
  lineJoin?: CanvasLineJoin;
  /** Multiplies the line width. */
  lineRatio?: number;
}

/** A figure's own look. Figures with the same look share one object: replace it, never mutate it. */
export interface DrawParams {
  readonly filled?: boolean;
  readonly fillStyle?: string;
  readonly strokeStyle?: string;
  readonly lineJoin: CanvasLineJoin;
  readonly lineWidth?: number;
}
