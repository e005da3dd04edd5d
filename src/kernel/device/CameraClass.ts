import { LsStorage } from '../storage/LsStorage';

/** The longer side of a photo in pixels; none leaves it as the camera took it. */
export const CAMERA_SIZE = { max: 5120, minimum: 1740.8, none: 0 } as const;

const storedSize = new LsStorage<number>('qcval');

export class CameraClass {
  /** Gets or sets the photo size that is stored on this device. */
  static targetSize(size?: number): number {
    if (size !== undefined) storedSize.save(size);
    return storedSize.read() ?? CAMERA_SIZE.minimum;
  }
}
