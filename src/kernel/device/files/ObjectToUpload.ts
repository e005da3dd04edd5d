import type { UploadType } from '~/vocabulary/UploadType';
import { GeolocationUtils } from '../GeolocationUtils';

/** A picked file, a canvas, or a string: image data, a native address or a web address. */
export type Uploadable = Blob | HTMLCanvasElement | string;

/** Something to upload that is not yet attached to an entity. */
export class ObjectToUpload {
  /** Where a picture was taken. */
  latitude: number | null = null;
  longitude: number | null = null;

  constructor(
    readonly type: UploadType,
    readonly object: Uploadable,
    readonly originalName: string,
    /** Further fields of the request. */
    readonly additionalData: Readonly<Record<string, unknown>> = {},
  ) {}

  /** Takes the place from a picture's own tags. Never rejects. */
  async updateLocation(): Promise<void> {
    if (this.object instanceof Blob) await GeolocationUtils.addGeolocationFromImage(this, this.object);
  }
}
