export interface Size {
  width: number;
  height: number;
}

/** Around the picture; the lower part holds the header and the tools. */
const MARGIN: Size = { width: 40, height: 98.8 };

/** The size at which a picture fits the window. A small one is not enlarged. */
export function fitPicture({ width, height }: Size, window: Size): Size {
  const scale = Math.min((window.width - MARGIN.width) / width, (window.height - MARGIN.height) / height, 1);
  return { width: Math.floor(width * scale), height: Math.floor(height * scale) };
}
