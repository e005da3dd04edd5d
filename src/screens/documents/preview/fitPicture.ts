export interface Size {
  width: number;
  height: number;
}

/** Beside the picture, and below it for the tools. */
const MARGIN: Size = { width: 40, height: 42.8 };

/** The size at which a picture fits the room below the header. A small one is not enlarged. */
export function fitPicture({ width, height }: Size, room: Size): Size {
  const scale = Math.min((room.width - MARGIN.width) / width, (room.height - MARGIN.height) / height, 1);
  return { width: Math.floor(width * scale), height: Math.floor(height * scale) };
}
