/** The place from a picture's tags, in decimal degrees: negative in the south and in the west. */
export interface PicturePlace {
  latitude?: number;
  longitude?: number;
}

/** The box of a HEIC photo that leads to its tags: "meta". */
const META = 0x6d657461;
const HEAD_BYTES = 8;

/** In a damaged HEIC photo, the library would look for the tags without end. */
async function canHaveTags(picture: Blob): Promise<boolean> {
  for (let at = 0, length = 0; at + HEAD_BYTES <= picture.size; at += length) {
    const head = new DataView(await picture.slice(at, at + HEAD_BYTES).arrayBuffer());
    length = head.getUint32(0);
    if ((!at && length > 0xffff) || head.getUint32(4) === META) return true;
    if (length < HEAD_BYTES) return false;
  }
  return false;
}

export const ExifReader = {
  /** Gives nothing for a picture without a place, and rejects for a file that is no picture. */
  async readPlace(picture: Blob): Promise<PicturePlace | undefined> {
    if (!(await canHaveTags(picture))) return undefined;
    // Loaded with the first picture that is read.
    const { gps } = await import('exifr');
    return gps(picture);
  },
};
