import { drawSitePicture, sitePictures } from './sitePictures.ts';

const PHOTO = /^photos\/([a-z]+)-(\d{1,4})(-small|-large)?\.png$/;
/** By the end of the name. A large one is 4000 × 3000, as cameras make them. */
const WIDTHS = { '': 800, '-small': 160, '-large': 4000 };

/** Every space shows the same ones. */
const photos = new Map<string, Promise<Uint8Array<ArrayBuffer>>>();

/** Each photo waits for the one before it. Drawn side by side, all of a page would be ready only at the end. */
let last: Promise<unknown> = Promise.resolve();

/** The sample's photo of this path below "/storage/", if it names one. */
export function takeSitePhoto(path: string): Promise<Uint8Array<ArrayBuffer>> | undefined {
  const [, name, take, size = ''] = PHOTO.exec(path) ?? [];
  const picture = sitePictures.find((each) => each === name);
  if (!picture) return undefined;
  const known = photos.get(path);
  if (known) return known;
  const photo = last.then(() => drawSitePicture(picture, WIDTHS[size as keyof typeof WIDTHS], Number(take)));
  photos.set(path, photo);
  last = photo;
  return photo;
}
