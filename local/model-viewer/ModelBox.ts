/** A named part of a sample model, in metres. The third number is the height. */
export interface ModelBox {
  dbId: number;
  name: string;
  at: [number, number, number];
  size: [number, number, number];
}

export interface SampleModel {
  role: '3d' | '2d';
  boxes: ModelBox[];
}
