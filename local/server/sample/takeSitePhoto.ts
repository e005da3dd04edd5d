import { drawSitePicture, sitePictures } from './sitePictures.ts';

const PHOTO = /^photos\/([a-z]+)-(\d{1,4})(-small)?\.png$/;
const PHOTO_WIDTH = 800;
const THUMBNAIL_WIDTH = 160;

/** Every space shows the same ones. */
const photos = new Map<string, Uint8Array<ArrayBuffer>>();

/** The sample's photo of this path below "/storage/", if it names one. */
export function takeSitePhoto(path: string): Uint8Array<ArrayBuffer> | undefined {
  const [, name, take, isSmall] = PHOTO.exec(path) ?? [];
  const picture = sitePictures.find((each) => each === name);
  if (!picture) return undefined;
  const photo = photos.get(path) ?? drawSitePicture(picture, isSmall ? THUMBNAIL_WIDTH : PHOTO_WIDTH, Number(take));
  photos.set(path, photo);
  return photo;
}
