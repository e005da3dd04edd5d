/** The smallest JPEG with a place in its tags: 55° 45′ 36″ and 37° 30′ 0″. */
export function makePhoto(latitude: 'N' | 'S', longitude: 'E' | 'W'): Blob {
  const tiff = new DataView(new ArrayBuffer(140));
  const text = (at: number, value: string) =>
    new TextEncoder().encode(value).forEach((code, index) => tiff.setUint8(at + index, code));
  const entry = (at: number, tag: number, type: number, count: number, value: number) => {
    tiff.setUint16(at, tag);
    tiff.setUint16(at + 2, type);
    tiff.setUint32(at + 4, count);
    tiff.setUint32(at + 8, value);
  };
  text(0, 'MM');
  tiff.setUint16(2, 42);
  tiff.setUint32(4, 8);
  tiff.setUint16(8, 1);
  entry(10, 0x8825, 4, 1, 26);
  tiff.setUint16(26, 4);
  entry(28, 1, 2, 2, latitude.charCodeAt(0) << 24);
  entry(40, 2, 5, 3, 80);
  entry(52, 3, 2, 2, longitude.charCodeAt(0) << 24);
  entry(64, 4, 5, 3, 104);
  [55, 1, 45, 1, 36, 1, 37, 1, 30, 1, 0, 1].forEach((value, index) => tiff.setUint32(80 + index * 4, value));
  const header = new Uint8Array([0xff, 0xd8, 0xff, 0xe1, 0, 148, ...new TextEncoder().encode('Exif\0\0')]);
  return new Blob([header, tiff.buffer, new Uint8Array([0xff, 0xd9])], { type: 'image/jpeg' });
}
