/** The place from a picture's tags, in decimal degrees: negative in the south and in the west. */
export interface PicturePlace {
  latitude?: number;
  longitude?: number;
}

export const ExifReader = {
  /** Gives nothing for a picture without a place, and rejects for a file that is no picture. */
  async readPlace(picture: Blob): Promise<PicturePlace | undefined> {
    // Loaded with the first picture that is read.
    const { gps } = await import('exifr');
    return gps(picture);
  },
};
