/** A place on a sheet, in the units of its drawing. */
export class Point {
  constructor(
    readonly x: number,
    readonly y: number,
  ) {}
}
