/** A unit is a key of the texts "units": "mm", "m", "feet"... */
export interface SheetOptions {
  /** In which lengths are shown. */
  displayUnits?: string;
  /** Of the drawing. */
  planUnits?: string;
  /** Of the drawing. */
  scale: number;
}
