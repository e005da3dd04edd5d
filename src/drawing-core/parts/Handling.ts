/** How a figure may be changed by hand, and how it is turned. Most figures share one object: never mutate it. */
export interface Handling {
  readonly canScale: boolean;
  readonly canRotate: boolean;
  /** The name of the editor's mode for such figures. */
  readonly mode: string;
  /** In radians. A positive angle turns the figure to the left, about the middle of its box. */
  readonly angle: number;
}

export const usualHandling: Handling = { canScale: false, canRotate: false, mode: 'box-mode', angle: 0 };
