import type { UploadType } from '~/vocabulary/UploadType';

/** A picked file, a canvas, or a string: image data, a native address or a web address. */
export type Uploadable = Blob | HTMLCanvasElement | string;

/** Something to upload that is not yet attached to an entity. */
export class ObjectToUpload {
  /** Where a picture was taken. */
  latitude: number | null = null;
  longitude: number | null = null;
  /** Further fields of the request. */
  additionalData = new Map<string, unknown>();

  constructor(
    readonly type: UploadType,
    readonly object: Uploadable,
    readonly originalName: string,
  ) {}
}
