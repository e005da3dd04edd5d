import type { Engine } from '../engine/Engine';
import type { BasePartClass } from './BasePartClass';

/** What a part is told besides its figure's data. */
export interface PartParams {
  hover?: boolean;
  priorityHover?: number;
  /** The figure can be selected. */
  drawSelection?: boolean;
  /** The figure can be changed and removed. */
  editing?: boolean;
  layerGroup?: string;
  layerName?: string;
  image?: HTMLImageElement;
  /** A record without an id gets one when it is first asked for: naming a whole sheet takes as long as drawing it. */
  isNamedLate?: boolean;
}

// Each class takes its own kind of data; whoever makes a part by name vouches for it.
export type PartClass = new (engine: Engine, data: never, params?: PartParams) => BasePartClass;
