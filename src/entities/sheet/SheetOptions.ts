/** A unit is a key of the texts "units": "mm", "m", "feet"... */
export interface SheetOptions {
  /** The unit in which lengths are shown. */
  displayUnits?: string;
  /** The unit of the drawing's coordinates. */
  planUnits?: string;
  /** The scale of the drawing. */
  scale: number;
}
