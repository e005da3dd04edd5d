import type { UploadType } from '~/vocabulary/UploadType';

/** A picked file, a picture, or a text: image data, an address on the phone, a web address. */
export type Uploadable = Blob | HTMLCanvasElement | string;

/** Something to upload, before it belongs to anything. */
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
