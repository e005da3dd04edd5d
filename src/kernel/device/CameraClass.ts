import { LsStorage } from '../storage/LsStorage';

/** The longer side of a photo in pixels; none leaves it as the camera took it. */
export const CAMERA_SIZE = { max: 5120, minimum: 1740.8, none: 0 } as const;

const storedSize = new LsStorage<number>('qcval');

export class CameraClass {
  /** The size of photos on this device, after setting it when one is given. */
  static targetSize(size?: number): number {
    if (size !== undefined) storedSize.save(size);
    return storedSize.read() ?? CAMERA_SIZE.minimum;
  }
}
