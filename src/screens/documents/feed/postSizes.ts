/** In pixels. */
export const DATE_WIDTH = 106;
export const DATE_HEIGHT = 16;
/** The tile of a file, in posts and while it is being uploaded. */
export const FILE_WIDTH = 226;
export const FILE_HEIGHT = 120;
/** The widest card. */
export const MESSAGE_WIDTH = 480;
