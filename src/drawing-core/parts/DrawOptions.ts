/** How a figure is drawn when it isn't drawn as usual. What is missing, the figure decides. */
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

/** A figure's own look. Figures of one look share one record: replace it, never write into it. */
export interface DrawParams {
  readonly filled?: boolean;
  readonly fillStyle?: string;
  readonly strokeStyle?: string;
  readonly lineJoin: CanvasLineJoin;
  readonly lineWidth?: number;
}
