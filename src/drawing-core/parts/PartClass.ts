import type { Engine } from '../engine/Engine';
import type { BasePartClass } from './BasePartClass';

/** The parameters of a part, besides its figure's data. */
export interface PartParams {
  hover?: boolean;
  priorityHover?: number;
  /** The figure can be selected. */
  drawSelection?: boolean;
  /** The figure can be changed and removed. */
  editing?: boolean;
  scaling?: boolean;
  rotating?: boolean;
  layerGroup?: string;
  layerName?: string;
  image?: HTMLImageElement;
  /** Generates a missing id only when it is first needed: ids for a whole sheet take as long as drawing it. */
  isNamedLate?: boolean;
}

// Each class takes its own kind of data. When a part is created by name, the caller must pass the right kind.
export type PartClass = new (engine: Engine, data: never, params?: PartParams) => BasePartClass;
