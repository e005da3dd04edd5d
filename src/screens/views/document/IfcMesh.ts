/** All parts of a building model that have one colour. */
export interface IfcMesh {
  /** Red, green, blue and opacity, from 0 to 1. */
  color: readonly [red: number, green: number, blue: number, opacity: number];
  positions: Float32Array<ArrayBuffer>;
  normals: Float32Array<ArrayBuffer>;
  /** Three vertices a triangle. */
  indices: Uint32Array<ArrayBuffer>;
}
